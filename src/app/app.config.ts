import { ApplicationConfig } from '@angular/core';
import { provideRouter, withHashLocation } from '@angular/router';

import { routes } from './app.routes';
import { provideRestLayer } from './modules/backend/services';

export const appConfig: ApplicationConfig = {
  providers: [provideRouter(routes, withHashLocation()), provideRestLayer()],
};
