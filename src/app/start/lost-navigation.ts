import { inject } from '@angular/core';
import { NavigationError, RedirectCommand, Router } from '@angular/router';
import { RequestFailures } from './request-failures';

/** The router's word for an address that no page has. */
const unknownAddress = 4002;

/** An unknown address leads home; a page that could not be loaded, perhaps since a newer app has replaced it, to a restart. */
export function lostNavigation({ error }: NavigationError) {
  if (Math.abs(error.code) === unknownAddress) return new RedirectCommand(inject(Router).parseUrl('/'));
  console.error(error);
  void inject(RequestFailures).offerRestart();
  return undefined;
}
