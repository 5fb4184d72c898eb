import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { orderAgainPopup } from '../catalog/popups';
import type { OrderKey } from '../core/data/requests';
import { StoreSwitch } from '../ordering/stores/store-switch';
import { injectDialogs } from '../ui/dialogs';

const keyPrefix = 'catalog.previous-order.previous-order-modal';

/**
 * Returns a function that repeats an order. It first switches to the store of the order, because the cart only contains
 * products of the current store.
 */
export function injectReorder() {
  const dialogs = injectDialogs();
  const storeSwitch = inject(StoreSwitch);
  const router = inject(Router);

  return async ({ order_id, store_id }: OrderKey) => {
    if (!(await storeSwitch.change(store_id, { keyPrefix, clearsAddress: true }))) return;
    if ((await dialogs.open(orderAgainPopup, { order: { order_id, store_id } })) !== 'added') return;
    const { role } = await dialogs.alert(`${keyPrefix}.products-from-previous-order-added-to-cart`, {
      header: 'success',
      buttons: [
        { text: 'cancel', role: 'cancel' },
        { text: `${keyPrefix}.navigate-to-catalog`, role: '/catalog' },
        { text: `${keyPrefix}.navigate-to-cart`, role: '/cart' },
      ],
    });
    if (role?.startsWith('/')) void router.navigateByUrl(role, { replaceUrl: true });
  };
}
