import { Injectable, Injector, inject } from '@angular/core';
import type { DeliveryMode } from '../../core/records/delivery';
import { SetNavigationOnDeliveryMethodChanged } from '../../core/store/delivery';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { orderNow } from '../popups';
import { offersOf, onlyWay } from './offers';

/** Which ways to get an order there are, and the way into them. */
@Injectable({ providedIn: 'root' })
export class OfferedMethods {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly injector = inject(Injector);

  readonly offers = this.state.select(({ stores, groupApp }) => offersOf(stores.stores, groupApp.groupApp));

  /**
   * Behind every button that begins an order: asks how the customer wants it, unless there is only one way.
   * With `navigate` the choice leads on to the catalog; without it the customer is ordering already.
   */
  start({ navigate = false } = {}) {
    if (navigate) this.state.dispatch(new SetNavigationOnDeliveryMethodChanged(true));
    const only = this.onlyWay(navigate);
    if (only) void this.begin(only);
    else void this.dialogs.open(orderNow);
  }

  /** The first page needs its button, not yet all that lies behind it. */
  private async begin(way: DeliveryMode) {
    const loaded = await this.dialogs.piece(import('../order-now/order-now'));
    if (loaded) await this.injector.get(loaded.OrderNowModalPopupsService).begin(way);
  }

  private onlyWay(navigate: boolean) {
    // It isn't known yet what the stores offer.
    if (!this.state.now(({ stores }) => stores.stores)) return null;
    const offers = this.offers();
    if (navigate) return onlyWay(offers);
    if (offers.dineIn && this.state.user()?.only_dinein) return 'dine-in';
    return onlyWay({ ...offers, deliveryInfo: false });
  }
}
