import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { isPaidOnline } from '../checkout/payment/gateways';
import { isMeetingPoint } from '../core/meeting-point';
import type { Order } from '../core/records/order';
import { injectState } from '../core/store/state';
import { couponAmount } from '../loyalty/coupons/coupon-kinds';
import { formatDecimals } from '../products/prices/prices';
import { Spinner } from '../ui/spinner';
import { EuroPipe } from '../ui/texts/euro';
import { CourierStatusComponent } from './courier-status';
import {
  cardReaderText,
  estimateLabel,
  estimateOf,
  isMinutes,
  isZero,
  deliveryModeOf,
  showsPrice,
  statusText,
} from './order-facts';
import { OrderDetailsProductItemComponent } from './ordered-product';

const deliveryModeTexts = {
  delivery: undefined,
  'take-away': 'orders.pickup',
  'car-take-away': 'orders.car-pickup',
  'dine-in': 'orders.dine-in',
};

@Component({
  selector: 'app-order-details',
  imports: [
    CourierStatusComponent,
    EuroPipe,
    IonBadge,
    IonButton,
    OrderDetailsProductItemComponent,
    Spinner,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './order-details.html',
  styleUrl: './order-details.scss',
})
export class OrderDetailsComponent {
  readonly order = input.required<Order>();

  readonly timelinePressed = output();

  private readonly state = injectState();
  protected readonly status = computed(() => statusText(this.order(), this.state.group(), this.state.language()));
  protected readonly estimate = computed(() => estimateOf(this.order(), ''));
  protected readonly estimateLabel = computed(() => estimateLabel(this.order(), 'orders.delivery_time'));
  protected readonly deliveryModeText = computed(() => deliveryModeTexts[deliveryModeOf(this.order())]);
  protected readonly isDelivery = computed(() => deliveryModeOf(this.order()) === 'delivery');
  protected readonly isMeetingPoint = computed(() => isMeetingPoint(this.order()));
  protected readonly cardReaderText = computed(() => cardReaderText(this.order()));
  protected readonly isPaidOnline = computed(
    () => isPaidOnline(this.order().selectedPaymentMethodID) && !!this.order().payment_id,
  );
  protected readonly hideZeroPrices = computed(() => !!this.state.group()?.design_settings?.hideZeroPrices);
  protected readonly showsTotal = computed(() => showsPrice(this.order().grand_total, this.state.group()));
  protected readonly hasExtras = computed(() => !isZero(this.order().cartCustomOptionsTotalPrice));

  protected readonly isMinutes = isMinutes;
  protected readonly isZero = isZero;
  protected readonly formatDecimals = formatDecimals;
  protected readonly couponAmount = couponAmount;
}
