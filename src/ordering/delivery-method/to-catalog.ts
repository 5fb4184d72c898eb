import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { injectState } from '../../core/store/state';

/** Pages on which an order begins. */
const startPages = ['/homepage', '/ratings', '/orders', '/points'];

/** Leads on to the catalog once a method is chosen, if the customer was about to order. */
export function injectToCatalog() {
  const state = injectState();
  const router = inject(Router);
  return ({ replaceUrl = true } = {}) => {
    const isOrdering = state.now(({ deliveryMethodAddress }) => deliveryMethodAddress.navigationOnDeliveryMethodChange);
    if (isOrdering && startPages.includes(router.url)) void router.navigateByUrl('/catalog', { replaceUrl });
  };
}
