import { bootstrapApplication } from '@angular/platform-browser';
import type { Settings } from '../core/settings';
import { AppComponent } from './app';
import { appConfig } from './app-config';

export const bootstrap = (settings: Settings) => {
  // Most visits begin there: it comes while the group is still being asked for.
  if (!location.hash || location.hash.startsWith('#/homepage'))
    void import('../homepage/homepage').catch(() => undefined);
  return bootstrapApplication(AppComponent, appConfig(settings));
};
