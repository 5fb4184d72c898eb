import { ApplicationConfig, provideZonelessChangeDetection } from '@angular/core';
import { provideRouter, withHashLocation, withNavigationErrorHandler } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import type { Settings } from '../core/settings';
import { reducers } from '../core/store/root';
import { provideDictionaries } from '../ui/texts/dictionaries';
import { routes } from './routes';
import { lostNavigation } from './start/lost-navigation';

export const appConfig = ({ frozen = false }: Settings): ApplicationConfig => ({
  providers: [
    provideZonelessChangeDetection(),
    provideRouter(routes, withHashLocation(), withNavigationErrorHandler(lostNavigation)),
    provideIonicAngular({
      mode: 'md',
      rippleEffect: false,
      animated: false,
      useSetInputAPI: true,
      hardwareBackButton: true,
    }),
    provideDictionaries(),
    provideStore(reducers, {
      runtimeChecks: { strictStateImmutability: frozen, strictActionImmutability: frozen },
    }),
  ],
});
