import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject } from '@angular/core';
import { injectVerdict } from '../core/store/inject-verdict';
import { DisableFinalPriceSetTriggerFinalPriceTimestamp } from '../core/store/cart';
import { injectState } from '../core/store/state';
import { PageComponent } from '../frame/page';
import { AddressService } from '../ordering/address/address-check';

import { DeliveryMethodAddressComponent } from '../ordering/delivery-method/delivery-method-address';
import { PreorderCalendar } from '../ordering/preorder/preorder-calendar';
import { AnalyticsService } from '../realtime/analytics';
import { CartListComponent } from './cart-list';
import { CustomerInfoComponent } from './customer-info';
import { DeliveryInfoComponent } from './delivery-info';
import { ExtraChoicesComponent } from './extra-choices';
import { OpenOrderComponent } from './open-order';
import { OrderCommentsComponent } from './order-comments';
import { PaymentMethodsComponent } from './payment-methods';
import { CartPreorderItemComponent } from './preorder-item';

/** All that belongs to an order, before it is sent. Its sections stay as they are when the window changes. */
@Component({
  selector: 'app-cart',
  imports: [
    CartListComponent,
    CartPreorderItemComponent,
    CustomerInfoComponent,
    DeliveryInfoComponent,
    DeliveryMethodAddressComponent,
    ExtraChoicesComponent,
    OpenOrderComponent,
    OrderCommentsComponent,
    PageComponent,
    PaymentMethodsComponent,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './cart.html',
  styleUrl: './cart.scss',
})
export class CartPage {
  protected readonly state = injectState();
  /** Exists for one table, and has nothing to say about themselves. */
  protected readonly tableOnly = computed(() => !!this.state.user()?.only_dinein);
  protected readonly delivered = computed(() => this.state.method() === 'delivery');

  constructor() {
    const { state } = this;
    const addresses = inject(AddressService);
    inject(DestroyRef).onDestroy(() => addresses.closeAddressModals());
    inject(AnalyticsService).vlAnalyticsMessage('cart_loaded');

    injectVerdict('cart', () => ({
      errorMessages: state.now(({ cart }) => cart.products?.length) ? [] : ['cart.please-add-products-to-cart'],
    }));

    // Prices and delivery areas may have changed since the customer last looked.
    state.dispatch(new DisableFinalPriceSetTriggerFinalPriceTimestamp(`${Date.now()}`));
    void addresses.recheck();
    void inject(PreorderCalendar).recheckSlot();
  }
}
