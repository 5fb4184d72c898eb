import { inject, makeEnvironmentProviders, provideAppInitializer } from '@angular/core';
import { AngularDelegate, ConfigToken } from '@ionic/angular/common';
import { type IonicConfig, initialize } from '@ionic/core/components';

/** What the controls' own provider does, less the popups that it would put into the first download. */
export const provideControls = (config: IonicConfig & { useSetInputAPI?: boolean }) =>
  makeEnvironmentProviders([
    { provide: ConfigToken, useValue: config },
    AngularDelegate,
    provideAppInitializer(() => {
      // Says that no control waits for markup from the server.
      document.documentElement.classList.add('ion-ce');
      initialize(inject(ConfigToken));
    }),
  ]);
