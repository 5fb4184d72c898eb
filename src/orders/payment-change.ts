import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { injectNetworkInfo } from '../checkout/network-info';
import { sendOrderPay } from '../checkout/popups';
import { DataStorageService } from '../core/data/data-storage';
import type { Order } from '../core/records/order';
import type { PaymentGatewayId } from '../core/records/payment';
import { AddUpdateOrdersFromSocket } from '../core/store/orders';
import { injectState } from '../core/store/state';
import { StoreSwitch } from '../ordering/stores/store-switch';
import { injectDialogs } from '../ui/dialogs';
import { isOnline, isSame } from './order-facts';
import { selectPaymentMethod } from './popups';

/** Lets the customer pay an order in another way, as long as its payment is open. */
export function injectPaymentChange() {
  const state = injectState();
  const dialogs = injectDialogs();
  const data = inject(DataStorageService);
  const stores = inject(StoreSwitch);
  const texts = inject(TranslateService);
  const showNetwork = injectNetworkInfo();

  /** Payments are made with the store that is open, which would cost the customer another store's cart. */
  const openStore = ({ store_id }: Order) => stores.change(store_id);

  function confirm(method: PaymentGatewayId) {
    const question = texts.instant('orders.do-you-want-to-send-order-with');
    const name = texts.instant(`cart.cart-components.payment-methods.${method}`);
    return dialogs.confirm(`${question} ${name}?`, { header: 'orders.changed-order-payment-method' });
  }

  /** Whether the server has taken the change; if not, the customer knows why. */
  async function send({ order_id, store_id }: Order, selectedPaymentMethodID: PaymentGatewayId) {
    const change = { order_id, store_id, language_code: state.language(), selectedPaymentMethodID };
    const done = dialogs.loading();
    const answer = await data.changeOrderPaymentMethod(change).catch(() => null);
    done();
    if (answer?.success) return true;
    if (answer?.comment_id === 'must-connect-to-network') showNetwork();
    else void (answer ? dialogs.refusal(answer) : dialogs.unreachable());
    return false;
  }

  return async (order: Order) => {
    if (!(await openStore(order))) return;
    const method = await dialogs.open(selectPaymentMethod, { order });
    if (!method) return;
    const online = isOnline({ selectedPaymentMethodID: method });
    if (!online && !(await confirm(method))) return;
    if (!(await send(order, method))) return;

    // The list may have heard of the order in the meantime.
    const newest = state.now(state => state.orders.ordersArray)?.find(one => isSame(one, order)) ?? order;
    const changed = { ...newest, selectedPaymentMethodID: method };
    state.dispatch(new AddUpdateOrdersFromSocket(changed));
    if (online)
      await dialogs.open(sendOrderPay, { existedOrderItem: changed, existingOrderSelectedPaymentMethodID: method });
  };
}
