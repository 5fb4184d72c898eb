import { AngularDelegate, ConfigToken } from '@ionic/angular/common';
import { initialize } from '@ionic/core/components';
import { defineCustomElement as defineApp } from '@ionic/core/components/ion-app.js';

const config = {
  mode: 'md',
  rippleEffect: false,
  animated: false,
  useSetInputAPI: true,
  // `back-button.ts` handles the back button instead.
  hardwareBackButton: false,
  // On phones, Ionic would hide what is typed in a sheet for a second, until the keyboard has opened.
  inputShims: false,
} as const;

// Tells Ionic's styles that the page isn't rendered on a server.
document.documentElement.classList.add('ion-ce');
initialize(config);
defineApp();

/** Providers that Ionic's overlay controllers need. */
export const providers = [AngularDelegate, { provide: ConfigToken, useValue: config }];
