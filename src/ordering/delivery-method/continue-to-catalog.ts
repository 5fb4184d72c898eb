import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { injectState } from '../../core/store/state';

/** URLs of the pages on which customers start an order. Links of campaigns may add parameters. */
const startPages = /^\/(homepage|ratings|orders|points)($|[/?])/;

/**
 * Returns a function that opens the catalog after an order type was chosen, if the customer started the order on one of
 * `startPages`.
 */
export function injectContinueToCatalog() {
  const state = injectState();
  const router = inject(Router);
  return ({ replaceUrl = true } = {}) => {
    const isOrdering = state.now(({ deliveryMethodAddress }) => deliveryMethodAddress.navigationOnDeliveryMethodChange);
    if (isOrdering && startPages.test(router.url)) void router.navigateByUrl('/catalog', { replaceUrl });
  };
}
