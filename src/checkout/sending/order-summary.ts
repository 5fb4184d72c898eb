import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { isMeetingPoint } from '../../core/meeting-point';
import { mergeAltDineIn } from '../../core/order-type';
import { messagePicture } from '../../core/pictures';
import { injectState } from '../../core/store/state';
import { couponAmount } from '../../loyalty/coupons/coupon-kinds';
import { activeMessages } from '../../ordering/info-messages/info-messages';
import { OrderTimeComponent } from '../../ordering/preorder/order-time';
import { EuroPipe } from '../../ui/texts/euro';
import { injectGroupText } from '../../ui/texts/group-text';
import { MarkupPipe } from '../../ui/texts/markup';
import { PointsWordPipe } from '../../ui/texts/points-word';
import { storeAddress, storeName } from '../../ui/texts/store-name';
import { unusedCouponAmounts } from '../coupons/coupon-amounts';
import { BookingSummaryComponent } from './booking-summary';

const orderTypeKeys = { delivery: 'delivery', takeaway: 'store-pickup-take-away', dinein: 'dine-in' };

/** Shows the order type, the time and the cost of the order before it is sent. */
@Component({
  selector: 'app-order-summary',
  imports: [BookingSummaryComponent, EuroPipe, MarkupPipe, OrderTimeComponent, PointsWordPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './order-summary.html',
  styleUrl: './order-summary.scss',
})
export class OrderSummaryComponent {
  /** True to hide a total of zero. Applies only to groups with the setting `hideZeroPrices`. */
  readonly hideZeroTotal = input(false);

  protected readonly state = injectState();
  protected readonly groupText = injectGroupText();
  protected readonly keyPrefix = computed(() =>
    this.state.isBookingApp() ? 'reservation-app.reservation-send-order-popup.' : 'popups.send-order-popup.',
  );

  protected readonly deliveryMethod = this.state.select(state => state.deliveryMethodAddress);
  private readonly prices = this.state.select(({ cartPrices }) => cartPrices.cartPrices);
  private readonly activeCoupons = this.state.select(({ cartActiveCoupons }) => cartActiveCoupons.activeCoupons ?? []);

  protected readonly orderType = computed(() => mergeAltDineIn(this.state.orderType()));
  protected readonly orderTypeKey = computed(() => orderTypeKeys[this.orderType() ?? 'delivery']);
  protected readonly store = computed(() => {
    const store = this.state.currentStore();
    const isShown = store && this.orderType() === 'takeaway' && !store.doNotShowStoreNameOrderPickup;
    return isShown
      ? { name: storeName(store, this.state.language()), address: storeAddress(store, this.state.language()) }
      : undefined;
  });
  protected readonly meetingPoint = computed(() => isMeetingPoint(this.deliveryMethod().selectedAddress));
  protected readonly showsTime = computed(() => {
    const canPreorder = !!this.deliveryMethod().selectedPreorderDate || !!this.state.currentStore()?.preorderActive;
    return this.orderType() !== 'dinein' && canPreorder;
  });

  protected readonly coupons = computed(() => {
    const usedAmount = this.prices()?.discount_amount;
    return this.activeCoupons()
      .filter(coupon => coupon.couponCheckbox)
      .map(coupon => ({
        name: coupon.description,
        amount: couponAmount(coupon),
        isPartlyUnused: !!usedAmount && unusedCouponAmounts([coupon], usedAmount).length > 0,
      }));
  });
  protected readonly total = computed(() => {
    const total = this.prices()?.grand_total;
    const isHidden = this.hideZeroTotal() && !!this.state.group()?.design_settings?.hideZeroPrices && !Number(total);
    return isHidden ? undefined : total;
  });
  protected readonly points = computed(() => {
    const hasPoints = !!this.state.group()?.pointsSystem || !!this.state.user()?.admin;
    return hasPoints ? this.prices()?.currentOrderPoints : undefined;
  });

  /** Message that the group shows before an order is sent. */
  protected readonly message = computed(() => {
    const group = this.state.group();
    const [message] = activeMessages(group?.quenvo_info_messages, 'completeOrderModal', this.state.currentStore());
    return message && { title: this.groupText(message.title), image: messagePicture(group, message) };
  });
}
