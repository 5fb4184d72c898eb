import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, computed, inject, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { filter, skip, switchMap } from 'rxjs';
import { recalculatePrice } from '../core/store/cart';
import { registerCheckoutValidator } from '../core/store/checkout-validators';
import { selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../customer/analytics/analytics';
import { PageComponent } from '../frame/page';
import { AddressService } from '../ordering/address/address-check';
import { DeliveryMethodAddressComponent } from '../ordering/delivery-method/delivery-method-address';
import { PreorderCalendar } from '../ordering/preorder/preorder-calendar';
import { StoreChange } from '../ordering/stores/store-change';
import { injectDialogs } from '../ui/dialogs';
import { EmptyComponent } from '../ui/empty';
import { Spinner } from '../ui/spinner';
import { CartListComponent } from './cart-list';
import { CartActiveCouponsComponent } from './coupons/active-coupons';
import { CheckboxPromotionsComponent } from './coupons/checkbox-promotions';
import { AddCouponCodeComponent } from './coupons/coupon-code';
import { CustomerInfoComponent } from './customer/customer-info';
import { CustomerRegisterOnlyDineInComponent } from './customer/customer-register';
import { DeliveryInfoComponent } from './customer/delivery-info';
import { OrderCommentsComponent } from './customer/order-comments';
import { CartPreorderItemComponent } from './customer/preorder-item';
import { ExtraChoicesComponent } from './extras/extra-choices';
import { keepFieldFocused } from './keep-field-focused';
import { showRecommendations } from './lines/show-recommendations';
import { OpenOrderComponent } from './open-order';
import { PaymentMethodsComponent } from './payment/payment-methods';
import { CartPointsComponent } from './points/points';
import { showPriceNotices } from './price/show-price-notices';

/** Cart page, on which the customer completes and sends the order. */
@Component({
  selector: 'app-cart',
  imports: [
    AddCouponCodeComponent,
    CartActiveCouponsComponent,
    CartListComponent,
    CartPointsComponent,
    CartPreorderItemComponent,
    CheckboxPromotionsComponent,
    CustomerInfoComponent,
    DeliveryInfoComponent,
    DeliveryMethodAddressComponent,
    EmptyComponent,
    ExtraChoicesComponent,
    OpenOrderComponent,
    OrderCommentsComponent,
    PageComponent,
    PaymentMethodsComponent,
    CustomerRegisterOnlyDineInComponent,
    Spinner,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './cart.html',
  styleUrl: './cart.scss',
})
export class CartPage {
  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  protected readonly isEmpty = this.state.select(({ cart }) => !cart.products?.length);
  private readonly emptyCard = viewChild<ElementRef<HTMLElement>>('emptyCard');
  /** True if the customer is signed in with the shared account of a table. */
  protected readonly isTableAccount = computed(() => !!this.state.user()?.only_dinein);
  protected readonly earnsPoints = computed(() => !!this.state.user() && !!this.state.group()?.pointsSystem);
  /** True if any store of the group accepts coupon codes, because the coupons are valid in all of its stores. */
  protected readonly acceptsCouponCodes = this.state.select(
    ({ stores }) => !!stores.stores?.some(store => store.couponFieldActive),
  );
  protected readonly isDelivery = computed(() => this.state.orderType() === 'delivery');
  protected readonly layout = this.state.select(state => {
    const width = selectWindowWidth(state) ?? 0;
    if (width > 1050) return 'wide';
    return width < 600 ? 'phone' : 'medium';
  });
  /** False until the login state is known. Otherwise, signed-in customers would first see the layout for guests. */
  protected readonly isGuest = computed(() => this.state.visitor() === 'guest');
  /** True if the page begins with the payment methods. This applies to guests in the medium layout. */
  protected readonly showsPaymentFirst = computed(() => this.layout() === 'medium' && this.isGuest());
  /**
   * Sections for delivery method and address, in the order of the page. In the medium layout, both share a row that
   * begins with the address.
   */
  protected readonly deliverySections = computed(() =>
    this.layout() === 'medium' ? (['address', 'method'] as const) : (['method', 'address'] as const),
  );

  constructor() {
    const { state } = this;
    const addresses = inject(AddressService);
    inject(DestroyRef).onDestroy(() => addresses.closePopups());
    inject(AnalyticsService).report('cart_loaded');

    registerCheckoutValidator('cart', () => ({
      errorMessages: this.isEmpty() ? ['cart.please-add-products-to-cart'] : [],
    }));

    // When the cart becomes empty, scrolls to the message with the button "See the menu". Waits until all popups are
    // closed, because a closing popup returns the focus to the page, which scrolls the page again.
    state
      .watch(({ cart }) => !cart.products?.length)
      .pipe(
        skip(1),
        filter(Boolean),
        switchMap(() => this.dialogs.whenNothingOpen()),
      )
      .subscribe(() => this.emptyCard()?.nativeElement.scrollIntoView({ block: 'nearest' }));
    keepFieldFocused(this.layout);
    showPriceNotices();
    showRecommendations('cart');
    // After a reload, restores the cart and the address from localStorage, unless another page has restored them.
    inject(StoreChange).startListening();
    // Prices and delivery areas may have changed since the last visit.
    state.dispatch(recalculatePrice());
    void addresses.recheck();
    void inject(PreorderCalendar).recheckSlot();
  }

  protected showMenu() {
    void this.router.navigateByUrl('/catalog', { replaceUrl: true });
  }
}
