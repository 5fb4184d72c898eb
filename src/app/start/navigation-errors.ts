import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { NavigationError, RedirectCommand, Router } from '@angular/router';
import { injectDialogs } from '../../ui/dialogs';
import { RequestFailures } from './request-failures';

/** Angular's error code for a URL without a route (NG04002). */
const noMatchingRoute = 4002;

/** Redirects unknown URLs to the home page. If a page failed to load, keeps the current page and offers a restart. */
export function handleNavigationError({ error, url }: NavigationError) {
  const router = inject(Router);
  const routerLocation = inject(Location);
  if (Math.abs(error.code) === noMatchingRoute) return new RedirectCommand(router.parseUrl('/'));
  console.error(error);
  if (router.navigated) {
    void injectDialogs().alertLoadFailure(error, () => {
      routerLocation.go(url);
      location.reload();
    });
    return undefined;
  }
  // Angular now restores the former URL. Sets the URL of the failed page again, so that a restart opens this page.
  setTimeout(() => routerLocation.replaceState(url));
  // If the customer declines the restart, tries to open the page again, because the app would otherwise stay empty.
  const restartDeclined = inject(RequestFailures).offerRestart(error);
  void restartDeclined.then(() => router.navigateByUrl(url, { replaceUrl: true }));
  return undefined;
}
