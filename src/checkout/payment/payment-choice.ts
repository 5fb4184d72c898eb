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

const keyPrefix = 'cart.cart-components.payment-methods';

/**
 * How the customer wants to pay: the only writer of it, in the state and in the copy that the device keeps. A choice
 * that this order can't be paid with gives way to one that it can.
 */
@Injectable({ providedIn: 'root' })
export class PaymentChoice {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);

  readonly chosen = this.state.select(({ selectedPaymentMethodID }) => selectedPaymentMethodID.selectedPaymentMethodID);
  private readonly orderType = computed(() => mergeAltDineIn(this.state.orderType()));
  private readonly context = this.state.select(contextOf);
  readonly options = computed(() => paymentOptions(this.state.currentStore()?.paymentGateways ?? {}, this.context()));

  private store_id?: string;

  startListening() {
    this.state
      .watch(selectPaymentInputs)
      .pipe(filter(inputs => !!inputs))
      .subscribe(({ store_id, gateways, context }) => {
        // An earlier change may have led to another choice already.
        const chosen = this.chosen();
        const previous = store_id === this.store_id ? chosen : this.savedFor(store_id);
        this.store_id = store_id;
        const method = defaultMethod(previous, gateways, context);
        if (method !== chosen || !this.localStorage.read('selectedPaymentMethodID')) this.choose(method);
      });
  }

  choose(id: PaymentGatewayId | null) {
    this.state.dispatch(new SetSelectedPaymentMethodID(id));
    if (id) this.localStorage.write('selectedPaymentMethodID', id);
  }

  /** Takes what the server has written on an order, if the store offers that. */
  chooseIfOffered(method: Order['selectedPaymentMethodID']) {
    const offered = this.options().find(({ id, disabled }) => id === method && !disabled);
    if (offered && offered.id !== this.chosen()) this.choose(offered.id);
  }

  /**
   * Where the card reader is depends on how the order is received, and cash is paid on delivery only where there is
   * one. A booked service is paid on arrival.
   */
  label(id: PaymentGatewayId): string {
    if (this.state.isBookingApp() && !isPaidOnline(id)) return `reservation-app.${id}`;
    const orderType = this.orderType();
    if (id === 'cash' && orderType && orderType !== 'delivery') return 'popups.select-payment-method.cash';
    return `${keyPrefix}.${id}${id === 'mobilePOS' && orderType ? `-${orderType}` : ''}`;
  }

  /** What the last visit has left. What was chosen at one store says nothing about the next. */
  private savedFor(store_id: string) {
    if (this.store_id || this.localStorage.read('store_id') !== store_id) return null;
    return this.localStorage.read('selectedPaymentMethodID');
  }
}

const contextOf = (state: AppState): PaymentContext => ({
  pickup: !!state.deliveryMethodAddress.orderPickup,
  dinein: !!state.deliveryMethodAddress.dineIn,
  customer: state.auth.user,
  connected: !!state.auth.storeNetworkConnected,
  onlyOnline: !!state.checkboxPromotions.checkboxPromotions?.some(
    promotion => promotion.onlinePaymentOnly && promotion.promoCheckbox,
  ),
});

/** Until the sign-in has settled it isn't known what the customer may use. */
function selectPaymentInputs(state: AppState) {
  const { store_id, paymentGateways: gateways } = selectCurrentStore(state) ?? {};
  if (!store_id || !gateways || !selectIsVisitorKnown(state)) return undefined;
  return { store_id, gateways, context: { ...contextOf(state), undecided: !selectOrderType(state) } };
}
