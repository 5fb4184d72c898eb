import { LocationStrategy } from '@angular/common';
import { ApplicationConfig, provideZonelessChangeDetection } from '@angular/core';
import { provideRouter, withNavigationErrorHandler, withPreloading } from '@angular/router';
import { ACTIVE_RUNTIME_CHECKS, provideStore } from '@ngrx/store';
import type { Settings } from '../core/settings';
import { reducers } from '../core/store/root';
import { provideDictionaries } from '../ui/texts/dictionaries';
import { BackgroundPages } from './background-pages';
import { QueryKeepingLocationStrategy } from './query-keeping-location';
import { appRoutes } from './routes';
import { handleNavigationError } from './start/navigation-errors';

export const appConfig = ({ frozen = false }: Settings): ApplicationConfig => ({
  providers: [
    provideZonelessChangeDetection(),
    provideRouter(appRoutes, withPreloading(BackgroundPages), withNavigationErrorHandler(handleNavigationError)),
    { provide: LocationStrategy, useExisting: QueryKeepingLocationStrategy },
    provideDictionaries(),
    provideStore(reducers),
    // Provides NgRx's runtime checks directly, because production builds ignore the option `runtimeChecks`.
    {
      provide: ACTIVE_RUNTIME_CHECKS,
      useValue: { strictStateImmutability: frozen, strictActionImmutability: frozen },
    },
  ],
});
