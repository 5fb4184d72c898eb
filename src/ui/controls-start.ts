import { AngularDelegate, ConfigToken } from '@ionic/angular/common';
import { initialize } from '@ionic/core/components';
import { defineCustomElement as defineApp } from '@ionic/core/components/ion-app.js';

const config = {
  mode: 'md',
  rippleEffect: false,
  animated: false,
  useSetInputAPI: true,
  // Whom the Back button closes is decided in `back-button.ts`.
  hardwareBackButton: false,
} as const;

// Says that no control waits for markup from the server.
document.documentElement.classList.add('ion-ce');
initialize(config);
defineApp();

/** What the controllers of popups ask the injector for. */
export const providers = [AngularDelegate, { provide: ConfigToken, useValue: config }];
