import { Injectable, inject } from '@angular/core';
import { filter } from 'rxjs';
import type { Store } from '../../core/records/store';
import type { AppState } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { DeliveryMethod } from './delivery-method';

type Chosen = Pick<AppState['deliveryMethodAddress'], 'orderPickup' | 'dineIn'>;

/** The stores offer one method alone, and the customer has chosen another. */
export function isLost({ orderPickup, dineIn }: Chosen, stores: Store[]) {
  const offered = [
    stores.some(store => !store.disableOrderDelivery) && 'delivery',
    stores.some(store => !store.disableOrderPickup) && 'take-away',
    stores.some(store => store.dinein) && 'dine-in',
  ].filter(Boolean);
  const chosen = orderPickup ? 'take-away' : dineIn ? 'dine-in' : dineIn === false && 'delivery';
  return offered.length === 1 && Boolean(chosen) && chosen !== offered[0];
}

/** Takes back a chosen method that the stores have stopped to offer. */
@Injectable({ providedIn: 'root' })
export class OnlyMethod {
  private readonly state = injectState();
  private readonly method = inject(DeliveryMethod);

  follow() {
    this.state
      .watch(({ deliveryMethodAddress, stores }) => isLost(deliveryMethodAddress, stores.stores ?? []))
      .pipe(filter(Boolean))
      .subscribe(() => this.method.clear());
  }
}
