import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { euro } from '../../core/euro';
import type { OrderRequest } from '../../core/records/order';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { formatLongDate } from '../../ui/dates/dates';
import { injectDialogs, preloadPopup } from '../../ui/dialogs';
import { type CouponProblem, selectCouponOrder } from '../coupons/coupon-problem';
import { tickCoupon } from '../coupons/tick-coupon';
import { usableCoupon } from '../coupons/usable-coupon';
import { selectOpenOrder, reminders } from '../payment/open-orders';
import { sendOrderPopup, sendOrderAndPayInfoPopup, sendOrderPayPopup } from '../popups';
import { isBooking } from './order-or-booking';
import { selectIsPaidOnline } from './order-request';
import { type EarlierOrder, OrderSender } from './order-sender';

const couponsKey = 'cart-active-coupons';
const unusableCouponId = 'unusable-coupon';
const couponOfferId = 'coupon-offer';
const anotherOrderQuestionId = 'open-order-warning';

/** Shows the popups that follow the validation of the cart, before the order is sent. */
@Injectable({ providedIn: 'root' })
export class CartAlertsService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly translateService = inject(TranslateService);
  private readonly analytics = inject(AnalyticsService);
  private readonly orderSender = inject(OrderSender);

  /** Time of the newest order that the customer was warned about. Only a newer order causes another warning. */
  private lastWarnedOrderTime = 0;
  /** Number of calls of `close()`. A delayed warning doesn't open if `close()` was called during the delay. */
  private closeCount = 0;

  /** Offers a coupon that the customer has not ticked. */
  async offerCoupon() {
    const isBookingApp = !!this.state.group()?.active_reservation_app;
    const message = `${couponsKey}.you-have-an-active-coupon-do-you-want-to-use-it`;
    const { role } = await this.dialogs.alert(
      `${isBookingApp ? 'reservation-app' : 'cart.cart-components'}.${message}`,
      {
        id: couponOfferId,
        header: `cart.cart-components.${couponsKey}.coupons`,
        backdropDismiss: false,
        persistent: false,
        buttons: [
          { text: 'no', role: 'no' },
          { text: 'yes', role: 'yes' },
        ],
      },
    );
    if (role === 'yes') this.useCoupon(isBookingApp);
    if (role !== 'no') return;
    // Waits 800 ms, so that the customer notices that another question follows.
    if (this.state.now(selectOpenOrder)) void this.warnOfOpenOrder(800);
    else this.confirmOrder();
  }

  /** Asks for confirmation if the customer already has an open order. Then opens the summary of the new order. */
  async warnOfOpenOrder(milliseconds = 0) {
    this.analytics.report('pending_order_cart_alert_opened');
    const { closeCount } = this;
    await delay(milliseconds);
    if (closeCount !== this.closeCount) return;
    const order = this.state.now(selectOpenOrder);
    if (!order || Number(order.timestamp) <= this.lastWarnedOrderTime) return this.confirmOrder();
    if (!(await this.confirmAnotherOrder([reminders[order.status] ?? '']))) return;
    this.orderSender.acknowledge(order);
    this.confirmOrder();
  }

  /**
   * Tells the customer about an earlier order, which was found while sending a new one. Resolves with whether to send
   * the new order. Without `status`, the earlier order has failed.
   */
  async confirmNewOrder({ status, grand_total, request }: EarlierOrder): Promise<boolean> {
    if (request && isBooking(request)) return this.confirmSecondBooking(request);
    const total = `(${euro(grand_total)})`;
    // `reminders` has no text for complete orders.
    if (status) return this.confirmAnotherOrder([reminders[status] ?? 'order-success', total]);
    const failureText = this.translateService.instant('errorMessages.sending-you-order-failed-please-try-again');
    await this.dialogs.alert(`${failureText} ${total}`);
    return true;
  }

  /** Tells the customer that an earlier booking has succeeded after all, and asks whether to book another one. */
  private confirmSecondBooking({ reservation_day = '', reservation_hour, timezone }: OrderRequest): Promise<boolean> {
    const day = formatLongDate(reservation_day, this.state.language(), timezone);
    const question = this.translateService.instant('reservation-app.moreDate');
    return this.dialogs.confirm(`${day}, ${reservation_hour}. ${question}`, {
      id: anotherOrderQuestionId,
      header: 'reservation-app.booked',
      no: 'no',
    });
  }

  private confirmAnotherOrder(reminder: string[]): Promise<boolean> {
    this.lastWarnedOrderTime = Number(this.state.now(selectOpenOrder)?.timestamp ?? 0);
    const sentences = [...reminder, 'cart.are-you-sure-that-you-want-to-create-a-new-order'];
    return this.dialogs.confirm(sentences.map(text => this.translateService.instant(text)).join(' '), {
      id: anotherOrderQuestionId,
      no: 'no',
    });
  }

  /** Opens the summary of the order, followed by the payment if the order is paid online. */
  confirmOrder() {
    const { selectedPaymentMethodID } = this.state.now(state => state.selectedPaymentMethodID);
    if (!selectedPaymentMethodID) return;
    if (this.state.now(selectIsPaidOnline)) void this.confirmAndPay();
    else void this.dialogs.open(sendOrderPopup);
  }

  private async confirmAndPay() {
    preloadPopup(sendOrderPayPopup);
    const result = await this.dialogs.open(sendOrderAndPayInfoPopup, { isPaidOnline: true });
    if (result === 'continue') void this.dialogs.open(sendOrderPayPopup);
  }

  /** Shows why a coupon can't be used. `duration` in milliseconds applies to toasts only. */
  explainCoupon({ messages, alert }: CouponProblem, duration = 4000) {
    const message = messages.map(text => this.translateService.instant(text)).join(' ');
    this.dialogs.close(unusableCouponId);
    if (alert) void this.dialogs.alert(message, { id: unusableCouponId, backdropDismiss: false });
    else void this.dialogs.toast(message, { id: unusableCouponId, duration });
  }

  resetWarning() {
    this.lastWarnedOrderTime = 0;
  }

  /** Closes all popups of the checkout, for instance when the customer leaves the cart. */
  close() {
    this.closeCount++;
    const popupIds = [
      couponOfferId,
      anotherOrderQuestionId,
      sendOrderPopup.id,
      sendOrderAndPayInfoPopup.id,
      sendOrderPayPopup.id,
    ];
    popupIds.forEach(this.dialogs.close);
  }

  /** Ticks the offered coupon. The checkout stops here, so that the customer can check the new price. */
  private useCoupon(isBookingApp: boolean) {
    const state = this.state.now(appState => appState);
    const activeCoupons = state.cartActiveCoupons.activeCoupons ?? [];
    const coupon = usableCoupon(activeCoupons, selectCouponOrder(state), state.cart.products ?? [], isBookingApp);
    if (!coupon) return;
    this.state.dispatch(...this.state.now(tickCoupon(coupon, true)));
  }
}
