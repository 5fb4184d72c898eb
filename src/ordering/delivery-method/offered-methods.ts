import { Injectable, Injector, inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter, from, takeUntil } from 'rxjs';
import type { DeliveryMode } from '../../core/records/delivery';
import { SetNavigationOnDeliveryMethodChanged } from '../../core/store/delivery';
import { injectState } from '../../core/store/state';
import { recaptchaGatePopup } from '../../customer/popups';
import { injectDialogs } from '../../ui/dialogs';
import * as popups from '../popups';
import { offersOf, onlyMethod } from './offers';

/** Which ways to get an order there are, and the way into them. */
@Injectable({ providedIn: 'root' })
export class OfferedMethods {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly injector = inject(Injector);
  private readonly navigationStart = inject(Router).events.pipe(filter(event => event instanceof NavigationStart));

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
    const popupsToClose = [popups.orderNowPopup, ...addresses, ...stores, popups.preorderPopup, recaptchaGatePopup];
    this.navigationStart.subscribe(() => popupsToClose.forEach(({ id: id }) => this.dialogs.close(id)));
  }

  /**
   * Behind every button that begins an order: asks how the customer wants it, unless there is only one way.
   * With `navigate` the choice leads on to the catalog; without it the customer is ordering already.
   */
  start({ navigate = false } = {}) {
    if (navigate) this.state.dispatch(new SetNavigationOnDeliveryMethodChanged(true));
    const mode = this.onlyMethod(navigate);
    if (mode) this.startMethod(mode);
    else void this.dialogs.open(popups.orderNowPopup);
  }

  /** The first page needs its button, not yet all that lies behind it. */
  private startMethod(mode: DeliveryMode) {
    from(this.dialogs.loadWithSpinner(import('../order-now/order-now')))
      .pipe(takeUntil(this.navigationStart))
      .subscribe(module => module && this.injector.get(module.OrderNowModalPopupsService).begin(mode));
  }

  private onlyMethod(navigate: boolean) {
    // It isn't known yet what the stores offer.
    if (!this.state.now(({ stores }) => stores.stores)) return null;
    const offers = this.offers();
    if (navigate) return onlyMethod(offers);
    if (offers.dineIn && this.state.user()?.only_dinein) return 'dine-in';
    return onlyMethod({ ...offers, deliveryInfo: false });
  }
}
