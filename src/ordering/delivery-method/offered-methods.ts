import { Injectable, Injector, inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter, from, takeUntil } from 'rxjs';
import type { DeliveryMode } from '../../core/records/delivery';
import { SetNavigationOnDeliveryMethodChanged } from '../../core/store/delivery';
import { injectState } from '../../core/store/state';
import { recaptchaGatePopup } from '../../customer/popups';
import { injectDialogs } from '../../ui/dialogs';
import * as popups from '../popups';
import { offersOf, onlyWay } from './offers';

/** Which ways to get an order there are, and the way into them. */
@Injectable({ providedIn: 'root' })
export class OfferedMethods {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly injector = inject(Injector);
  private readonly left = inject(Router).events.pipe(filter(event => event instanceof NavigationStart));

  readonly offers = this.state.select(({ stores, groupApp }) => offersOf(stores.stores, groupApp.groupApp));

  constructor() {
    // Nobody is asked on the next page what this one wanted to know. A table that a link names is for the next one.
    const addresses = [
      popups.savedAddressesPopup,
      popups.newAddressPopup,
      popups.fixedPointsPromptPopup,
      popups.fixedPointsMapPopup,
    ];
    const stores = [popups.selectStorePopup, popups.selectStoreImagePopup];
    const asking = [popups.orderNowPopup, ...addresses, ...stores, popups.preorderPopup, recaptchaGatePopup];
    this.left.subscribe(() => asking.forEach(({ id: kind }) => this.dialogs.close(kind)));
  }

  /**
   * Behind every button that begins an order: asks how the customer wants it, unless there is only one way.
   * With `navigate` the choice leads on to the catalog; without it the customer is ordering already.
   */
  start({ navigate = false } = {}) {
    if (navigate) this.state.dispatch(new SetNavigationOnDeliveryMethodChanged(true));
    const only = this.onlyWay(navigate);
    if (only) this.begin(only);
    else void this.dialogs.open(popups.orderNowPopup);
  }

  /** The first page needs its button, not yet all that lies behind it. */
  private begin(way: DeliveryMode) {
    from(this.dialogs.loadWithSpinner(import('../order-now/order-now')))
      .pipe(takeUntil(this.left))
      .subscribe(loaded => loaded && this.injector.get(loaded.OrderNowModalPopupsService).begin(way));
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
