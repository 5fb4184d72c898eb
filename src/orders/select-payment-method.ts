import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, OnInit, computed, inject, input } from '@angular/core';
import { TranslatePipe, translate } from '@ngx-translate/core';
import { gatewayInfo } from '../checkout/payment/gateways';
import { asPayable } from '../checkout/payment/payable';
import { injectCloseWhenUnpayable } from '../checkout/payment/payment-check';
import { PaymentChoice } from '../checkout/payment/payment-choice';
import { type PaymentIcon, brandIconsOf } from '../checkout/payment/payment-icons';
import { paymentMethodsFor } from '../checkout/payment/payment-rules';
import { bankIcon } from '../core/pictures';
import type { Order } from '../core/records/order';
import type { PaymentGatewayId } from '../core/records/payment';
import type { Store } from '../core/records/store';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../customer/analytics/analytics';
import { AnimationComponent } from '../ui/animation';
import { injectDialogs, injectPopup } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { setPopupLabel } from '../ui/popup-shell';
import { EuroPipe } from '../ui/texts/euro';

/** Popup with a tile for each payment method of the order. */
@Component({
  selector: 'app-select-payment-method-popup',
  imports: [AnimationComponent, DatePipe, EuroPipe, IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // The area around the tiles looks like the page behind the popup, so a tap on it closes the popup.
  host: { '(click)': 'popup.close()' },
  templateUrl: './select-payment-method.html',
  styleUrls: ['../ui/tiles.scss', './select-payment-method.scss'],
})
export class SelectPaymentMethodPopupComponent implements OnInit {
  readonly order = input.required<Order>();
  /** Store of the order, which may differ from the current store. */
  readonly store = input.required<Store>();

  readonly popup = injectPopup<PaymentGatewayId>();
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly analytics = inject(AnalyticsService);
  private readonly paymentChoice = inject(PaymentChoice);
  private readonly closeWhenUnpayable = injectCloseWhenUnpayable();

  protected readonly tiles = computed(() =>
    paymentMethodsFor(this.order(), this.store().paymentGateways, this.state.user())
      .sort((a, b) => (a.id < b.id ? -1 : 1))
      .map(({ id, gateway, losesDiscount }) => {
        const { icon: logo, animation, page } = gatewayInfo(id);
        return {
          id,
          label: this.state.isBookingApp() ? this.paymentChoice.label(id) : `popups.select-payment-method.${id}`,
          losesDiscount,
          animation,
          bankLogo: logo && this.toImage(logo),
          brands: page ? brandIconsOf(gateway.cards).map(icon => this.toImage(icon)) : [],
        };
      }),
  );

  protected readonly title = translate('payment-cards.modals.select-payment-gateway-tokenization.please-select');

  constructor() {
    setPopupLabel(() => `${this.title()}`);
  }

  ngOnInit() {
    this.closeWhenUnpayable(asPayable('order', this.order()));
  }

  protected select({ id, losesDiscount }: { id: PaymentGatewayId; losesDiscount: boolean }) {
    if (losesDiscount) return void this.dialogs.alert('payments.why-not-with-discount');
    this.analytics.report('change_order_payment_method', { changedPaymentMethod: id });
    this.popup.close(id);
  }

  private toImage({ file, name = '', widths: [, width], inverted }: PaymentIcon) {
    return { src: bankIcon(file), name, width, inverted };
  }
}
