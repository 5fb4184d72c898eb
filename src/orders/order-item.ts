import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, output } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { isPaidOnline } from '../checkout/payment/gateways';
import { isLive } from '../checkout/payment/open-orders';
import { canBePaid } from '../checkout/payment/payable';
import { paymentMethodsFor } from '../checkout/payment/payment-rules';
import { isMeetingPoint } from '../core/meeting-point';
import type { GroupApp } from '../core/records/group';
import type { Order } from '../core/records/order';
import type { Store } from '../core/records/store';
import { couponTitle } from '../loyalty/coupons/coupon-facts';
import { addressLatLng } from '../ordering/address/areas';
import { openOnMap } from '../platform/browser';
import { IconComponent } from '../ui/icon';
import { Spinner } from '../ui/spinner';
import { EuroPipe } from '../ui/texts/euro';
import { storeName } from '../ui/texts/store-name';
import { CourierStatusComponent } from './courier-status';
import {
  canBeRated,
  cardReaderText,
  customerContactOf,
  estimateLabel,
  estimateOf,
  hasEnded,
  deliveryModeOf,
  shortId,
  showsPrice,
  statusText,
} from './order-facts';
import { OrderProgressComponent } from './order-progress';

/** Data that the cards of all orders share. */
export interface OrderItemContext {
  group: GroupApp | null;
  stores: Store[];
  language: string;
}

/** Card of an order in the list: large while the order is in progress (`isLive`), compact afterwards. */
@Component({
  selector: 'app-order-item',
  imports: [
    CourierStatusComponent,
    DatePipe,
    EuroPipe,
    IconComponent,
    IonBadge,
    IonButton,
    OrderProgressComponent,
    Spinner,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    role: 'article',
    '[class.live]': 'isLive()',
    '[class.waiting]': 'order().status === "pending"',
    '[style.--status]': '`var(--ion-color-${order().status})`',
  },
  templateUrl: './order-item.html',
  styleUrls: ['../ui/status-card.scss', './order-item.scss'],
})
export class OrderItemComponent {
  readonly order = input.required<Order>();
  readonly context = input.required<OrderItemContext>();
  readonly now = input.required<number>();
  /** True while this order or another one is being paid. */
  readonly isAnyBeingPaid = input(false, { transform: booleanAttribute });
  readonly isBeingPaid = input(false);

  readonly payPressed = output();
  readonly detailsPressed = output();
  readonly reorderPressed = output();
  readonly ratePressed = output();

  protected readonly isLive = computed(() => isLive(this.order(), this.now()));
  protected readonly isPayable = computed(() => canBePaid(this.order(), this.now()));
  protected readonly status = computed(() => statusText(this.order(), this.context().group, this.context().language));
  protected readonly deliveryMode = computed(() => deliveryModeOf(this.order()));
  protected readonly customerContact = computed(() => customerContactOf(this.order()).join(' '));
  protected readonly estimate = computed(() => estimateOf(this.order()));
  protected readonly estimateLabel = computed(() => estimateLabel(this.order()));
  protected readonly showsTotal = computed(() => showsPrice(this.order().grand_total, this.context().group));

  private readonly store = computed(() =>
    this.context().stores.find(store => store.store_id === this.order().store_id),
  );
  protected readonly shortId = computed(() => shortId(this.order(), this.store()));
  protected readonly isRatable = computed(() => canBeRated(this.order(), this.store(), this.now()));
  protected readonly isRepeatable = computed(() => !!this.store() && (hasEnded(this.order()) || this.isStuck()));
  /**
   * True if the customer may be unable to pay the order: it can no longer be paid, or only online, which may fail
   * again. The customer can then repeat the order.
   */
  private readonly isStuck = computed(() => {
    if (this.order().status !== 'pendingPayment' || this.isBeingPaid()) return false;
    if (!this.isPayable()) return true;
    return paymentMethodsFor(this.order(), this.store()?.paymentGateways).every(
      ({ id, losesDiscount }) => losesDiscount || isPaidOnline(id),
    );
  });
  /** Name of the order's store; empty if the group has only one store. */
  protected readonly storeName = computed(() => {
    const { stores, language } = this.context();
    const store = this.store();
    return stores.length > 1 && store ? storeName(store, language) : '';
  });
  protected readonly sentAt = computed(() => this.store()?.orderProcessing && this.order().time_sent);

  protected readonly destination = computed(() => {
    const order = this.order();
    if (this.deliveryMode() !== 'delivery') return undefined;
    if (!isMeetingPoint(order)) return { text: order.formatted_address };
    return { text: order.fixed_address_name || order.formatted_address, meetingPoint: addressLatLng(order) };
  });

  /** Payment method; `undefined` while an online payment is outstanding. */
  protected readonly payment = computed(() => {
    const order = this.order();
    if (order.status === 'pendingPayment' || order.status === 'processingPayment') return undefined;
    const wasPaidOnline = isPaidOnline(order.selectedPaymentMethodID) && order.status !== 'canceled';
    return {
      cardReaderText: cardReaderText(order),
      gateway: wasPaidOnline && order.selectedPaymentMethodID?.toUpperCase(),
    };
  });
  protected readonly paidAt = computed(
    () => isPaidOnline(this.order().selectedPaymentMethodID) && this.order().payment_timestamp,
  );

  protected readonly couponTitle = couponTitle;
  protected readonly openOnMap = openOnMap;
}
