/*
 * Gathers the providers with which the application starts: error handling, the REST layer, the
 * router and its replacements for reading addresses and keeping history. The router doesn't
 * navigate by itself here, so nothing is routed until some code starts the first navigation.
 */
import { LocationStrategy } from '@angular/common';
import {
  type ApplicationConfig,
  ErrorHandler,
  inject,
  provideBrowserGlobalErrorListeners,
  provideEnvironmentInitializer,
} from '@angular/core';
import {
  UrlSerializer,
  provideRouter,
  withDisabledInitialNavigation,
  withPreloading,
} from '@angular/router';

import { routes } from './app.routes';
import { LenientUrlSerializer } from './lenient-url-serializer';
import { provideRestLayer } from './modules/backend/services/provide-rest-layer';
import { VkCommonModule } from './modules/common/vk-common-module';
import { PreloadWhenIdle } from './preload-when-idle';
import { ExceptionUtil, PageHistory } from './utils';

/**
 * `useExisting` makes Angular's error handler the same instance as the injected ExceptionUtil,
 * where `useClass` would create a second one. The initializer injects VkCommonModule for the sake
 * of creating it at startup.
 */
export const appConfig: ApplicationConfig = {
  providers: [
    { provide: ErrorHandler, useExisting: ExceptionUtil },
    provideBrowserGlobalErrorListeners(),
    provideRestLayer(),
    provideRouter(
      routes,
      withPreloading(PreloadWhenIdle),
      // The root component decides whether the opened address is the first to be shown.
      withDisabledInitialNavigation(),
    ),
    { provide: UrlSerializer, useClass: LenientUrlSerializer },
    { provide: LocationStrategy, useClass: PageHistory },
    provideEnvironmentInitializer(() => inject(VkCommonModule)),
  ],
};
