import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { NavigationError, RedirectCommand, Router } from '@angular/router';
import { injectDialogs } from '../../ui/dialogs';
import { RequestFailures } from './request-failures';

/** The router's word for an address that no page has. */
const noMatchingRoute = 4002;

/** An unknown address leads home. A customer whose page could not be loaded stays where they are, and hears of it. */
export function handleNavigationError({ error, url }: NavigationError) {
  const router = inject(Router);
  const routerLocation = inject(Location);
  if (Math.abs(error.code) === noMatchingRoute) return new RedirectCommand(router.parseUrl('/'));
  console.error(error);
  if (router.navigated) {
    void injectDialogs().alertLoadFailure(() => {
      routerLocation.go(url);
      location.reload();
    });
    return undefined;
  }
  // The router now resets the address to the one before, but a restart has to open this page.
  setTimeout(() => routerLocation.replaceState(url));
  // Without any page yet, a customer can't ask for it again by a tap.
  const declined = inject(RequestFailures).offerRestart();
  void declined.then(() => router.navigateByUrl(url, { replaceUrl: true }));
  return undefined;
}
