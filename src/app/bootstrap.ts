import { bootstrapApplication } from '@angular/platform-browser';
import type { Settings } from '../core/settings';
import { AppComponent } from './app';
import { appConfig } from './app-config';
import { appRoutes } from './routes';

export const bootstrap = (settings: Settings) => {
  loadFirstPage().catch(() => undefined);
  return bootstrapApplication(AppComponent, appConfig(settings));
};

/**
 * Starts to load the page of the URL while the group's configuration is still being fetched. Does nothing for the home
 * page, which is part of the first download.
 */
async function loadFirstPage() {
  const [, path] = /^#\/([^/?]+)/.exec(location.hash) ?? [];
  await appRoutes.find(route => route.path === path)?.loadComponent?.();
}
