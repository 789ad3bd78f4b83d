import { bootstrapApplication } from '@angular/platform-browser';

import { AppComponent } from './app/components/app.component';
import { appConfig } from './app/app.config';
import { environment } from './environments/environment';

if (location.hash === '#/maps-check') {
  import('./platform/maps/check-page').then((page) => page.showMapsCheck(environment.maps));
} else {
  bootstrapApplication(AppComponent, appConfig);
}
