import { Injectable, computed, inject } from '@angular/core';
import { filter } from 'rxjs';
import { LocalStorage } from '../../core/data/local-storage';
import { mergeAltDineIn } from '../../core/order-type';
import type { Order } from '../../core/records/order';
import type { PaymentGatewayId } from '../../core/records/payment';
import { SetSelectedPaymentMethodID } from '../../core/store/checkout';
import type { AppState } from '../../core/store/root';
import { selectCurrentStore, selectIsVisitorKnown, selectOrderType } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { isPaidOnline } from './gateways';
import { type PaymentContext, defaultMethod, paymentOptions } from './payment-options';
import { hasOnlinePromotion } from './payment-rules';

const keyPrefix = 'cart.cart-components.payment-methods';

/**
 * Holds the selected payment method. Only this service writes the method to the state and to localStorage. If the order
 * can't be paid with the selected method, selects another one.
 */
@Injectable({ providedIn: 'root' })
export class PaymentChoice {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);

  readonly selectedMethod = this.state.select(
    ({ selectedPaymentMethodID }) => selectedPaymentMethodID.selectedPaymentMethodID,
  );
  private readonly orderType = computed(() => mergeAltDineIn(this.state.orderType()));
  private readonly context = this.state.select(contextOf);
  readonly options = computed(() => paymentOptions(this.state.currentStore()?.paymentGateways ?? {}, this.context()));

  private previousStoreId?: string;

  startListening() {
    this.state
      .watch(selectPaymentInputs)
      .pipe(filter(inputs => !!inputs))
      .subscribe(({ store_id, gateways, context }) => {
        // Reads the selected method each time, because an earlier emission may have changed it.
        const selected = this.selectedMethod();
        const previous = store_id === this.previousStoreId ? selected : this.savedMethodFor(store_id);
        this.previousStoreId = store_id;
        const method = defaultMethod(previous, gateways, context);
        if (method !== selected || !this.localStorage.read('selectedPaymentMethodID')) this.choose(method);
      });
  }

  choose(id: PaymentGatewayId | null) {
    this.state.dispatch(new SetSelectedPaymentMethodID(id));
    if (id) this.localStorage.write('selectedPaymentMethodID', id);
  }

  /** Selects the payment method of an order that the server has created, if the store offers this method. */
  chooseIfOffered(method: Order['selectedPaymentMethodID']) {
    const offeredOption = this.options().find(({ id, disabled }) => id === method && !disabled);
    if (offeredOption && offeredOption.id !== this.selectedMethod()) this.choose(offeredOption.id);
  }

  /**
   * Returns the translation key of a payment method. The texts for card reader and cash depend on the order type.
   * Booking apps have their own texts, because services are paid on arrival.
   */
  label(id: PaymentGatewayId): string {
    if (this.state.isBookingApp() && !isPaidOnline(id)) return `reservation-app.${id}`;
    const orderType = this.orderType();
    if (id === 'cash' && orderType && orderType !== 'delivery') return 'popups.select-payment-method.cash';
    return `${keyPrefix}.${id}${id === 'mobilePOS' && orderType ? `-${orderType}` : ''}`;
  }

  /**
   * Returns the method saved at the last visit, or `null` if that visit was at another store. Only for the start of the
   * app: after a change of store, always returns `null`.
   */
  private savedMethodFor(store_id: string) {
    if (this.previousStoreId || this.localStorage.read('store_id') !== store_id) return null;
    return this.localStorage.read('selectedPaymentMethodID');
  }
}

const contextOf = (state: AppState): PaymentContext => ({
  pickup: !!state.deliveryMethodAddress.orderPickup,
  dinein: !!state.deliveryMethodAddress.dineIn,
  customer: state.auth.user,
  isInStoreNetwork: !!state.auth.storeNetworkConnected,
  requiresOnlinePayment: hasOnlinePromotion(state.checkboxPromotions.checkboxPromotions),
});

/**
 * Returns the values on which the default method depends. `undefined` until the login state is known, because some
 * methods are for selected customers only.
 */
function selectPaymentInputs(state: AppState) {
  const { store_id, paymentGateways: gateways } = selectCurrentStore(state) ?? {};
  if (!store_id || !gateways || !selectIsVisitorKnown(state)) return undefined;
  return { store_id, gateways, context: { ...contextOf(state), isOrderTypeUnknown: !selectOrderType(state) } };
}
