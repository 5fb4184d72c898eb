import { Injectable, Injector, inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter, from, takeUntil } from 'rxjs';
import type { DeliveryMode } from '../../core/records/delivery';
import { SetNavigationOnDeliveryMethodChanged } from '../../core/store/delivery';
import { injectState } from '../../core/store/state';
import { recaptchaGatePopup } from '../../customer/popups';
import { injectDialogs } from '../../ui/dialogs';
import * as popups from '../popups';
import { offersOf, onlyOrderType } from './offers';

/** Lists the order types that the stores offer, and starts an order. */
@Injectable({ providedIn: 'root' })
export class OfferedMethods {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly injector = inject(Injector);
  private readonly navigationStart = inject(Router).events.pipe(filter(event => event instanceof NavigationStart));

  readonly offers = this.state.select(({ stores, groupApp }) => offersOf(stores.stores, groupApp.groupApp));

  constructor() {
    // Popups that close on navigation. `dineInPopup` isn't among them, because a link to a table opens it during the
    // navigation.
    const addressPopups = [
      popups.savedAddressesPopup,
      popups.newAddressPopup,
      popups.fixedPointsPromptPopup,
      popups.fixedPointsMapPopup,
    ];
    const storePopups = [popups.selectStorePopup, popups.selectStoreImagePopup];
    const popupsToClose = [
      popups.orderNowPopup,
      ...addressPopups,
      ...storePopups,
      popups.preorderPopup,
      recaptchaGatePopup,
    ];
    this.navigationStart.subscribe(() => popupsToClose.forEach(({ id }) => this.dialogs.close(id)));
  }

  /**
   * Starts an order: opens the choice of order types, or skips it if there is only one. With `navigate`, the catalog
   * opens afterwards.
   */
  startOrder({ navigate = false } = {}) {
    if (navigate) this.state.dispatch(new SetNavigationOnDeliveryMethodChanged(true));
    const mode = this.onlyOrderType(navigate);
    if (mode) this.startMethod(mode);
    else void this.dialogs.open(popups.orderNowPopup);
  }

  /** Starts an order of this type. Loads the code for it lazily, so that the first page loads faster. */
  private startMethod(mode: DeliveryMode) {
    from(this.dialogs.loadWithSpinner(import('../order-now/order-now')))
      .pipe(takeUntil(this.navigationStart))
      .subscribe(module => module && this.injector.get(module.OrderNow).begin(mode));
  }

  private onlyOrderType(navigate: boolean) {
    // Until the stores have loaded, it isn't known which order types they offer.
    if (!this.state.now(({ stores }) => stores.stores)) return null;
    const offers = this.offers();
    if (navigate) return onlyOrderType(offers);
    if (offers.dineIn && this.state.user()?.only_dinein) return 'dine-in';
    return onlyOrderType({ ...offers, deliveryInfo: false });
  }
}
