import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { isPaidOnline } from '../checkout/gateways';
import { injectNetworkInfo } from '../checkout/network-info';
import { sendOrderPay } from '../checkout/popups';
import { DataStorageService } from '../core/data/data-storage';
import type { Order } from '../core/records/order';
import type { PaymentGatewayId } from '../core/records/payment';
import type { Store } from '../core/records/store';
import { AddUpdateOrdersFromSocket } from '../core/store/orders';
import { injectState } from '../core/store/state';
import { injectDialogs } from '../ui/dialogs';
import { isSame } from './order-facts';
import { selectPaymentMethod } from './popups';

/**
 * Lets the customer pay an order in another way, as long as its payment is open. All that it takes is the record of the
 * order's store: the store that is open, its cart and the address stay as they are.
 */
export function injectPaymentChange() {
  const state = injectState();
  const dialogs = injectDialogs();
  const data = inject(DataStorageService);
  const texts = inject(TranslateService);
  const showNetwork = injectNetworkInfo();

  /** What the list has heard of the order in the meantime. */
  const newest = (order: Order) =>
    state.now(({ orders }) => orders.ordersArray?.find(one => isSame(one, order))) ?? order;

  function confirm(method: PaymentGatewayId) {
    const question = texts.instant('orders.do-you-want-to-send-order-with');
    const name = texts.instant(`cart.cart-components.payment-methods.${method}`);
    return dialogs.confirm(`${question} ${name}?`, { header: 'orders.changed-order-payment-method' });
  }

  /** Whether the server has taken the change; if not, the customer knows why. */
  async function send({ order_id }: Order, store: Store, selectedPaymentMethodID: PaymentGatewayId) {
    const { store_id } = store;
    const change = { order_id, store_id, language_code: state.language(), selectedPaymentMethodID };
    const done = dialogs.loading();
    const answer = await data.changeOrderPaymentMethod(change).catch(() => null);
    done();
    if (answer?.success) return true;
    if (answer?.comment_id === 'must-connect-to-network') showNetwork(store);
    else void (answer ? dialogs.refusal(answer) : dialogs.unreachable());
    return false;
  }

  return async (order: Order) => {
    const store = state.now(({ stores }) => stores.stores?.find(({ store_id }) => store_id === order.store_id));
    if (!store) return void dialogs.alert('errorMessages.general_error');
    const method = await dialogs.open(selectPaymentMethod, { order, store });
    if (!method || (!isPaidOnline(method) && !(await confirm(method)))) return;
    // Another window, or the bank, may have been quicker.
    if (newest(order).status !== 'pendingPayment' || !(await send(order, store, method))) return;

    const changed = { ...newest(order), selectedPaymentMethodID: method };
    state.dispatch(new AddUpdateOrdersFromSocket(changed));
    if (!isPaidOnline(method)) return;
    const payment = { existedOrderItem: changed, existingOrderSelectedPaymentMethodID: method, store };
    await dialogs.open(sendOrderPay, payment);
  };
}
