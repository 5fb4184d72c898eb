import { ApplicationConfig, provideZonelessChangeDetection } from '@angular/core';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import type { Settings } from '../core/settings';
import { reducers } from '../core/store/root';
import { provideDictionaries } from '../ui/texts/dictionaries';

export const appConfig = ({ frozen = false }: Settings): ApplicationConfig => ({
  providers: [
    provideZonelessChangeDetection(),
    provideIonicAngular({ mode: 'md', rippleEffect: false, animated: false, useSetInputAPI: true }),
    provideDictionaries(),
    provideStore(reducers, {
      runtimeChecks: { strictStateImmutability: frozen, strictActionImmutability: frozen },
    }),
  ],
});
