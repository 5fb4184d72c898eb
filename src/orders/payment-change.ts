import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { isPaidOnline } from '../checkout/payment/gateways';
import { isFree } from '../checkout/payment/payable';
import { injectPaymentCheck } from '../checkout/payment/payment-check';
import { PaymentChoice } from '../checkout/payment/payment-choice';
import { PaymentGatewaysService } from '../checkout/payment/payment-gateways';
import { sendOrderPayPopup } from '../checkout/popups';
import { injectNetworkInfo } from '../checkout/sending/network-info';
import { DataStorageService } from '../core/data/data-storage';
import type { OrderKey } from '../core/data/requests';
import type { PaymentGatewayId } from '../core/records/payment';
import type { Store } from '../core/records/store';
import { AddUpdateOrdersFromSocket } from '../core/store/orders';
import type { AppState } from '../core/store/root';
import { selectOrder } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { CustomerLists } from '../customer/lists/customer-lists';
import { injectDialogs, preloadPopup } from '../ui/dialogs';
import { selectPaymentMethodPopup } from './popups';

/**
 * Lets the customer pay an order, or a booked service, in another way, as long as its payment is open. All that it takes is
 * the record of the order's store: the store that is open, its cart and the address stay as they are.
 */
export function injectPaymentChange() {
  const state = injectState();
  const dialogs = injectDialogs();
  const data = inject(DataStorageService);
  const translateService = inject(TranslateService);
  const lists = inject(CustomerLists);
  const methods = inject(PaymentChoice);
  const gateways = inject(PaymentGatewaysService);
  const canPay = injectPaymentCheck();
  const showNetwork = injectNetworkInfo();

  function confirm(method: PaymentGatewayId) {
    const header = 'orders.changed-order-payment-method';
    if (state.isBookingApp()) return dialogs.confirm(`${translateService.instant(methods.label(method))}?`, { header });
    const question = translateService.instant('orders.do-you-want-to-send-order-with');
    const name = translateService.instant(`cart.cart-components.payment-methods.${method}`);
    return dialogs.confirm(`${question} ${name}?`, { header });
  }

  /** Whether the server has taken the change; if not, the customer knows why. */
  async function send({ order_id }: OrderKey, store: Store, selectedPaymentMethodID: PaymentGatewayId) {
    const { store_id } = store;
    const change = { order_id, store_id, language_code: state.language(), selectedPaymentMethodID };
    const done = dialogs.loading();
    const answer = await data.changeOrderPaymentMethod(change).catch(() => null);
    done();
    if (answer?.success) return true;
    if (answer?.comment_id === 'must-connect-to-network') showNetwork(store);
    else void (answer ? dialogs.alertError(answer) : dialogs.alertUnreachable());
    return false;
  }

  return async (wanted: OrderKey) => {
    const due = { type: 'order', ...wanted } as const;
    if (gateways.isPaying(due)) return void dialogs.alert('payments.under-way');
    if (!(await canPay(due))) return;
    const newest = () => state.now(selectOrder(wanted));
    const [order, store] = [newest(), state.now(selectStore(wanted))];
    if (!order || !store) return void dialogs.alert('errorMessages.general_error');
    preloadPopup(sendOrderPayPopup);
    // What costs nothing only has to reach its store.
    const free = isFree(order.grand_total);
    const method = free ? 'cash' : await dialogs.open(selectPaymentMethodPopup, { order, store });
    if (!method || (!free && !isPaidOnline(method) && !(await confirm(method)))) return;
    // Another window, or the bank, may have been quicker.
    if (newest()?.status !== 'pendingPayment' || !(await send(order, store, method))) return;

    const changed = { ...(newest() ?? order), selectedPaymentMethodID: method };
    state.dispatch(new AddUpdateOrdersFromSocket(changed));
    // The store has it now, also where the channel is silent.
    if (!isPaidOnline(method)) return void (await lists.loadOrders());
    const payment = { existedOrderItem: changed, existingOrderSelectedPaymentMethodID: method, store };
    await dialogs.open(sendOrderPayPopup, payment);
  };
}

const selectStore =
  ({ store_id }: OrderKey) =>
  ({ stores }: AppState) =>
    stores.stores?.find(store => store.store_id === store_id);
