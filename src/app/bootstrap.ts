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
 * When a visit begins on another page than the home page, that page's code comes while the group is still being asked
 * for.
 */
async function loadFirstPage() {
  const [, path] = /^#\/([^/?]+)/.exec(location.hash) ?? [];
  await appRoutes.find(route => route.path === path)?.loadComponent?.();
}
