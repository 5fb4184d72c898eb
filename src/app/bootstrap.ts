import { bootstrapApplication } from '@angular/platform-browser';
import type { Settings } from '../core/settings';
import { AppComponent } from './app';
import { appConfig } from './app-config';
import { appRoutes } from './routes';

export async function bootstrap(settings: Settings) {
  loadFirstPage().catch(() => undefined);
  const { providers } = appConfig(settings);
  // Shows the actions and the state in the browser extension Redux DevTools, if it is installed.
  if ('__REDUX_DEVTOOLS_EXTENSION__' in window) {
    const { provideStoreDevtools } = await import('@ngrx/store-devtools');
    providers.push(provideStoreDevtools({ logOnly: true }));
  }
  return bootstrapApplication(AppComponent, { providers });
}

/**
 * Starts to load the page of the URL while the group's configuration is still being fetched. Does nothing for the home
 * page, which is part of the first download.
 */
async function loadFirstPage() {
  const [, path] = /^#\/([^/?]+)/.exec(location.hash) ?? [];
  await appRoutes.find(route => route.path === path)?.loadComponent?.();
}
