import { baseType } from '../core/order-type';
import { Injectable, computed, inject } from '@angular/core';
import { filter } from 'rxjs';
import { DeviceStore } from '../core/data/device-store';
import type { PaymentGatewayId } from '../core/records/payment';
import { SetSelectedPaymentMethodID } from '../core/store/checkout';
import type { AppState } from '../core/store/root';
import { selectCurrentStore } from '../core/store/selectors';
import { injectState } from '../core/store/state';

import { type PaymentContext, paymentOptions, replacementFor } from './payment-options';

const texts = 'cart.cart-components.payment-methods';

/** How the customer wants to pay. A choice that this order can't be paid with gives way to one that it can. */
@Injectable({ providedIn: 'root' })
export class PaymentChoice {
  private readonly state = injectState();
  private readonly device = inject(DeviceStore);

  readonly chosen = this.state.select(({ selectedPaymentMethodID }) => selectedPaymentMethodID.selectedPaymentMethodID);
  private readonly kind = computed(() => baseType(this.state.method()));
  private readonly context = this.state.select(contextOf);
  readonly options = computed(() => paymentOptions(this.state.currentStore()?.paymentGateways ?? {}, this.context()));

  constructor() {
    this.state
      .watch(replacement)
      .pipe(filter(id => !!id))
      .subscribe(id => this.choose(id));
  }

  choose(id: PaymentGatewayId) {
    this.state.dispatch(new SetSelectedPaymentMethodID(id));
    this.device.write('selectedPaymentMethodID', id);
  }

  /** Where the card reader is depends on how the order is received. */
  label(id: PaymentGatewayId): string {
    const kind = id === 'mobilePOS' && this.kind();
    return `${texts}.${id}${kind ? `-${kind}` : ''}`;
  }
}

const contextOf = (state: AppState): PaymentContext => ({
  pickup: !!state.deliveryMethodAddress.orderPickup,
  dinein: !!state.deliveryMethodAddress.dineIn,
  customer: state.auth.user,
  connected: !!state.auth.storeNetworkConnected,
  onlyOnline: !!state.checkboxPromotions.checkboxPromotions?.some(one => one.onlinePaymentOnly && one.promoCheckbox),
});

/** Until the sign-in has settled nobody knows what the customer may use. */
function replacement(state: AppState): PaymentGatewayId | undefined {
  const { loginState, user } = state.auth;
  const gateways = selectCurrentStore(state)?.paymentGateways;
  const settled = loginState === 'no_login' || (loginState === 'login_completed' && user);
  if (!settled || !gateways) return undefined;
  return replacementFor(state.selectedPaymentMethodID.selectedPaymentMethodID, gateways, contextOf(state));
}
