import { inject } from '@angular/core';
import { NavigationError, RedirectCommand, Router } from '@angular/router';
import { RequestFailures } from './request-failures';

/** The router's word for an address that no page has. */
const unknownAddress = 4002;

/** An unknown address leads home; a page that could not be loaded, perhaps since a newer app has replaced it, to a restart. */
export function lostNavigation({ error, url }: NavigationError) {
  const router = inject(Router);
  if (Math.abs(error.code) === unknownAddress) return new RedirectCommand(router.parseUrl('/'));
  console.error(error);
  const declined = inject(RequestFailures).offerRestart();
  // Whoever has no page yet can't ask for it again by a tap.
  if (!router.navigated) void declined.then(() => router.navigateByUrl(url, { replaceUrl: true }));
  return undefined;
}
