import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { injectState } from '../../core/store/state';

/** Pages on which an order begins. */
const doors = ['/homepage', '/ratings', '/orders', '/points'];

/** Leads on to the catalog once a method is chosen, if the customer was about to order. */
export function injectToCatalog() {
  const state = injectState();
  const router = inject(Router);
  return ({ replaceUrl = true } = {}) => {
    const about = state.now(({ deliveryMethodAddress }) => deliveryMethodAddress.navigationOnDeliveryMethodChange);
    if (about && doors.includes(router.url)) void router.navigateByUrl('/catalog', { replaceUrl });
  };
}
