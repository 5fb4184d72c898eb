import { DatePipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  OnInit,
  afterRenderEffect,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { mealVoucherIcon } from '../../core/pictures';
import type { Order } from '../../core/records/order';
import type { PaymentGatewayId, SavedCard } from '../../core/records/payment';
import type { Store } from '../../core/records/store';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { navigationToBankPopup } from '../../customer/popups';
import { injectDialogs, injectPopup, preloadPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';
import { EuroPipe } from '../../ui/texts/euro';
import { gatewayInfo } from '../payment/gateways';
import { asPayable } from '../payment/payable';
import { injectCloseWhenUnpayable } from '../payment/payment-check';
import { PaymentGatewaysService } from '../payment/payment-gateways';
import type { CardChoice } from '../payment/payment-page';
import { cardsFor } from '../payment/saved-cards';
import { FinalPrice } from '../price/final-price';
import { onCartEmptied } from './cart-emptied';
import { OrderSubmission } from './order-submission';

/** Popup to select a card and pay, for the order in the cart or for an existing unpaid order. */
@Component({
  selector: 'app-send-order-pay-popup',
  imports: [DatePipe, EuroPipe, IonButton, IonCheckbox, PopupShellComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './send-order-pay.html',
  styleUrl: './send-order-pay.scss',
})
export class SendOrderPayPopupComponent implements OnInit {
  /** Existing order to pay; `undefined` for the order in the cart. */
  readonly unpaidOrder = input<Order>();
  /** Payment method of `unpaidOrder`. */
  readonly orderPaymentMethod = input<PaymentGatewayId>();
  /** Store of `unpaidOrder`, which may differ from the current store. */
  readonly store = input<Store>();

  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly analytics = inject(AnalyticsService);
  private readonly gateways = inject(PaymentGatewaysService);
  private readonly submission = inject(OrderSubmission);
  private readonly finalPrice = inject(FinalPrice);
  protected readonly keyPrefix = 'popups.send-order-and-pay-popup.';
  protected readonly isBookingApp = this.state.isBookingApp;
  protected readonly voucherIcon = mealVoucherIcon();

  private readonly cartPayment = this.state.select(state => ({
    method: state.selectedPaymentMethodID.selectedPaymentMethodID,
    total: state.cartPrices.cartPrices?.grand_total,
  }));
  private readonly method = computed(() => this.orderPaymentMethod() ?? this.cartPayment().method ?? 'cash');
  protected readonly total = computed(
    () => (this.unpaidOrder() ?? { grand_total: this.cartPayment().total }).grand_total,
  );
  /** True while the price of the cart is pending. Existing orders have a fixed price. */
  protected readonly isPricePending = computed(() => !this.unpaidOrder() && this.finalPrice.pending());

  private readonly payeeStore = computed(() => this.store() ?? this.state.currentStore());
  protected readonly cards = computed(() => {
    const store = this.payeeStore();
    return store ? cardsFor(this.gateways.cards(), this.method(), store) : [];
  });
  /** The selected card, even after the list of cards has changed; `undefined` for a new card. */
  protected readonly card = linkedSignal<SavedCard[], SavedCard | undefined>({
    source: this.cards,
    computation: (cards, previous) =>
      previous ? cards.find(({ timestamp }) => timestamp === previous.value?.timestamp) : cards[0],
  });
  protected readonly canSaveCard = computed(() => {
    const config = this.payeeStore()?.paymentGateways?.[this.method()];
    return (
      !!config?.tokenization && !!gatewayInfo(this.method()).savesCardWithPayment && !this.state.user()?.only_dinein
    );
  });
  protected readonly shouldSaveCard = signal(false);
  protected readonly termsAccepted = signal(false);
  private readonly termsCheckbox = viewChild('terms', { read: ElementRef<HTMLElement> });
  private readonly closeWhenUnpayable = injectCloseWhenUnpayable();
  private isSubmitted = false;

  constructor() {
    // Scrolls to the checkbox for the terms, which may appear below a long list of cards.
    afterRenderEffect(() =>
      this.termsCheckbox()?.nativeElement.scrollIntoView({ behavior: 'smooth', block: 'nearest' }),
    );
    onCartEmptied(() => {
      if (!this.unpaidOrder()) this.popup.close();
    });
  }

  ngOnInit() {
    const order = this.unpaidOrder();
    if (order) return void this.closeWhenUnpayable(asPayable('order', order));
    const { cart, cartPrices } = this.state.now(state => state);
    this.analytics.startCheckout(cart.products ?? [], cartPrices.cartPrices?.grand_total ?? 0);
  }

  protected pay() {
    const card = this.card();
    if (card?.invalid) return void this.dialogs.alert(`${this.keyPrefix}the-selected-card-should-be-saved-again`);
    if (!card && !this.termsAccepted())
      return void this.dialogs.alert(`${this.keyPrefix}please-accept-the-payment-terms`);
    const cardChoice: CardChoice = { card, shouldSaveCard: !card && this.canSaveCard() && this.shouldSaveCard() };
    preloadPopup(navigationToBankPopup);
    const order = this.unpaidOrder();
    if (!order) return void this.submission.submit(cardChoice);
    // Ignores a second tap while the popup closes.
    if (this.isSubmitted) return;
    this.isSubmitted = true;
    this.popup.close();
    void this.gateways.payOrder(order, this.method(), { ...cardChoice, isRetry: true });
  }
}
