import { bootstrapApplication } from '@angular/platform-browser';

import { AppComponent } from './app/components/app.component';
import { appConfig } from './app/app.config';
import { environment } from './environments/environment';

const isMapsCheck = () => location.hash === '#/maps-check';
const isCheckWanted = isMapsCheck();
// Its address may be typed into an open window, and so may that of a screen after it.
addEventListener('hashchange', () => {
  if (isMapsCheck() !== isCheckWanted) location.reload();
});

if (isCheckWanted) {
  import('./platform/maps/check-page').then((page) => page.showMapsCheck(environment.maps));
} else {
  bootstrapApplication(AppComponent, appConfig);
}
