import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { isPaidOnline } from '../checkout/payment/gateways';
import { asPayable, isFree } from '../checkout/payment/payable';
import { injectPaymentCheck } from '../checkout/payment/payment-check';
import { PaymentChoice } from '../checkout/payment/payment-choice';
import { PaymentGatewaysService } from '../checkout/payment/payment-gateways';
import { sendOrderPayPopup } from '../checkout/popups';
import { injectNetworkInfo } from '../checkout/sending/network-info';
import { DataStorageService, responseOrNull } from '../core/data/data-storage';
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
 * Returns a function that lets the customer pay an unpaid order or booking, and change its payment method. The
 * current store, its cart and the address don't change, even if the order was made at another store.
 */
export function injectPaymentChange() {
  const state = injectState();
  const dialogs = injectDialogs();
  const data = inject(DataStorageService);
  const translateService = inject(TranslateService);
  const customerLists = inject(CustomerLists);
  const paymentChoice = inject(PaymentChoice);
  const gateways = inject(PaymentGatewaysService);
  const canPay = injectPaymentCheck();
  const showNetworkInfo = injectNetworkInfo();

  function confirm(method: PaymentGatewayId) {
    const header = 'orders.changed-order-payment-method';
    if (state.isBookingApp())
      return dialogs.confirm(`${translateService.instant(paymentChoice.label(method))}?`, { header });
    const question = translateService.instant('orders.do-you-want-to-send-order-with');
    const name = translateService.instant(`cart.cart-components.payment-methods.${method}`);
    return dialogs.confirm(`${question} ${name}?`, { header });
  }

  /** Resolves with true if the server has accepted the change. Otherwise shows the error and resolves with false. */
  async function sendChange({ order_id }: OrderKey, store: Store, selectedPaymentMethodID: PaymentGatewayId) {
    const { store_id } = store;
    const request = { order_id, store_id, language_code: state.language(), selectedPaymentMethodID };
    const hideSpinner = dialogs.showSpinner();
    const response = await responseOrNull(data.changeOrderPaymentMethod(request));
    hideSpinner();
    if (response === undefined) return false;
    if (response?.success) return true;
    if (response?.comment_id === 'must-connect-to-network') showNetworkInfo(store);
    else void (response ? dialogs.alertError(response) : dialogs.alertUnreachable());
    return false;
  }

  return async (orderKey: OrderKey) => {
    const payable = asPayable('order', orderKey);
    const alertIfPaying = () => {
      const isPaying = gateways.isPaying(payable);
      if (isPaying) void dialogs.alert('payments.under-way');
      return isPaying;
    };
    if (alertIfPaying()) return;
    preloadPopup(selectPaymentMethodPopup);
    if (!(await canPay(payable))) return;
    const currentOrder = () => state.now(selectOrder(orderKey));
    const [order, store] = [currentOrder(), state.now(selectStore(orderKey))];
    if (!order || !store) return void dialogs.alert('errorMessages.general_error');
    preloadPopup(sendOrderPayPopup);
    // A free order needs no payment, but still has to be sent to its store.
    const isOrderFree = isFree(order.grand_total);
    const method = isOrderFree ? 'cash' : await dialogs.open(selectPaymentMethodPopup, { order, store });
    if (!method || (!isOrderFree && !isPaidOnline(method) && !(await confirm(method)))) return;
    // The order may have been paid in another window, or the bank may have reported its payment meanwhile.
    if (currentOrder()?.status !== 'pendingPayment' || alertIfPaying() || !(await sendChange(order, store, method)))
      return;

    const updatedOrder = { ...(currentOrder() ?? order), selectedPaymentMethodID: method };
    state.dispatch(new AddUpdateOrdersFromSocket(updatedOrder));
    // An order that isn't paid online has now reached the store. Loads the list in case the WebSocket doesn't report
    // the new status.
    if (!isPaidOnline(method)) return void (await customerLists.loadOrders());
    await dialogs.open(sendOrderPayPopup, {
      unpaidOrder: updatedOrder,
      orderPaymentMethod: method,
      store,
    });
  };
}

const selectStore =
  ({ store_id }: OrderKey) =>
  ({ stores }: AppState) =>
    stores.stores?.find(store => store.store_id === store_id);
