import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { fitsOrderKind, mayUseGateway } from '../checkout/payment-rules';
import type { Order } from '../core/records/order';
import type { CardBrand, PaymentGatewayConfig, PaymentGatewayId } from '../core/records/payment';
import { settings } from '../core/settings';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../realtime/analytics';
import { AnimationComponent } from '../ui/animation';
import { injectPopup } from '../ui/dialogs';
import { nameDialog } from '../ui/popup-shell';

interface Look {
  film?: string;
  /** The bank's own sign, with its width in pixels. */
  bank?: [file: string, width: number];
}

const card = 'card-payment';
const looks: Record<PaymentGatewayId, Look> = {
  cash: { film: 'cash-payment' },
  mobilePOS: { film: 'mobile-pos-payment' },
  paypal: { bank: ['paypal.png', 35] },
  klarna: {},
  braintree: { film: card },
  viva: { film: card, bank: ['viva.png', 50] },
  piraeus: { film: card, bank: ['piraeus.png', 18] },
  nexi: { film: card, bank: ['xpay-transparent.png', 35] },
  alpha: { film: card, bank: ['alpha.png', 50] },
  ethniki: { film: card, bank: ['ethniki.png', 30] },
  nbg_simplify: { film: card, bank: ['ethniki.png', 30] },
  mypos: { film: card, bank: ['mypos.png', 40] },
  eurobank: { film: card, bank: ['eurobank.png', 35] },
  sumup: { film: card, bank: ['sumup.png', 40] },
};

const brands: [CardBrand, file: string, width: number][] = [
  ['visa', 'visa.png', 20],
  ['mastercard', 'mastercard.png', 20],
  ['maestro', 'maestro.png', 20],
  ['discover', 'discover.png', 20],
  ['diners', 'diners.jpg', 20],
  ['american', 'american.png', 20],
  ['googlePay', 'googlepay.png', 42],
  ['applePay', 'applepay.png', 42],
  ['googlePayTransparent', 'google-pay.png', 42],
  ['applePayTransparent', 'apple-pay.png', 42],
];

/** One large tile for each way to pay this order. */
@Component({
  selector: 'app-select-payment-method-popup',
  imports: [AnimationComponent, DatePipe, IonIcon, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // What lies around the tiles looks like the page behind, so a tap there closes it, too.
  host: { '(click)': 'popup.close()' },
  templateUrl: './select-payment-method.html',
  styleUrls: ['../ui/tiles.scss', './select-payment-method.scss'],
})
export class SelectPaymentMethodPopupComponent {
  readonly order = input.required<Order>();

  readonly popup = injectPopup<PaymentGatewayId>();
  private readonly state = injectState();
  private readonly analytics = inject(AnalyticsService);
  private readonly gateways = this.state.select(
    ({ stores }) => stores.stores?.find(({ store_id }) => store_id === this.order().store_id)?.paymentGateways ?? {},
  );
  private readonly files = settings().staticDataBaseUrl;

  protected readonly tiles = computed(() =>
    (Object.entries(this.gateways()) as [PaymentGatewayId, PaymentGatewayConfig][])
      .filter(([id, gateway]) => mayUseGateway(id, gateway, this.state.user()) && fitsOrderKind(gateway, this.order()))
      .sort(([one], [other]) => (one < other ? -1 : 1))
      .map(([id, { cards }]) => {
        const { film, bank } = looks[id];
        return {
          id,
          film: film && `${this.files}/animations/${film}.json`,
          bank: bank && this.picture(bank),
          brands: bank ? brands.filter(([brand]) => cards?.[brand]).map(([, ...file]) => this.picture(file)) : [],
        };
      }),
  );

  constructor() {
    nameDialog(() => '');
  }

  protected select(id: PaymentGatewayId) {
    this.analytics.vlAnalyticsMessage('change_order_payment_method', { changedPaymentMethod: id });
    this.popup.close(id);
  }

  private picture([file, width]: [string, number]) {
    return { src: `${this.files}/bankicons/${file}`, width };
  }
}
