import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { skip } from 'rxjs';
import type { CompleteOrderValidationEntry } from '../../core/records/cart';
import * as checkout from '../../core/store/checkout';
import { CheckoutValidators } from '../../core/store/checkout-validators';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { Session } from '../../customer/session/session';
import { LoginPopupsService } from '../../customer/sign-in/login-popups';
import { AddressService } from '../../ordering/address/address-check';
import { OfferedMethods } from '../../ordering/delivery-method/offered-methods';
import { DineInPosition } from '../../ordering/dine-in/dine-in-position';
import { PreorderCalendar } from '../../ordering/preorder/preorder-calendar';
import { AutosaveForms } from '../../ui/autosave-form';
import { injectDialogs, preloadPopup } from '../../ui/dialogs';
import { showInvalid } from '../../ui/invalid';
import { textFor } from '../../ui/texts/text-for';
import { selectOpenOrder } from '../payment/open-orders';
import { sendOrderPopup } from '../popups';
import { FinalPrice } from '../price/final-price';
import { CartAlertsService } from './cart-alerts';
import { type Decision, sectionElementIds, decide } from './checkout-decision';
import { selectEarlierOrders } from './in-flight-order';

/**
 * Fields that receive the focus in a section with a problem: choices of a required option, a choice that needs a larger
 * order, radio buttons, or the button of an invalid line.
 */
const focusableFields = [
  'fieldset[aria-invalid=true] input:enabled',
  'input[aria-invalid=true]',
  'input[type=radio]:enabled:not(fieldset *)',
  '#faulty-line button',
];

/**
 * Runs the checkout after a tap on its button. Saves open forms, requests a new price, checks the address and validates
 * every section of the page. Then shows the first problem or opens the next popup. Each cart page provides its own
 * instance.
 */
@Injectable()
export class CheckoutFlow {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly destroyRef = inject(DestroyRef);
  private readonly translateService = inject(TranslateService);
  private readonly analytics = inject(AnalyticsService);
  private readonly autosaveForms = inject(AutosaveForms);
  private readonly validators = inject(CheckoutValidators);
  private readonly finalPrice = inject(FinalPrice);
  private readonly addressService = inject(AddressService);
  private readonly preorderCalendar = inject(PreorderCalendar);
  private readonly loginPopups = inject(LoginPopupsService);
  private readonly session = inject(Session);
  private readonly offeredMethods = inject(OfferedMethods);
  private readonly dineInPosition = inject(DineInPosition);
  private readonly alerts = inject(CartAlertsService);
  private readonly customerLists = inject(CustomerLists);

  private readonly isRunning = signal(false);
  private readonly addressLoading = this.state.select(
    ({ deliveryMethodAddress }) => !!deliveryMethodAddress.selectedAddressLoading,
  );
  /** True while the checkout button is disabled. A pending price doesn't disable it: each tap requests a new price. */
  readonly busy = computed(() => this.isRunning() || this.addressLoading());
  private wasCouponOffered = false;

  constructor() {
    // Closes the summary if no price was received, because an order can't be sent without a price.
    this.finalPrice.failed.pipe(takeUntilDestroyed()).subscribe(() => this.alerts.close());
    // Closes the summary if the customer or the payment method changes, because the summary is then outdated.
    this.state
      .watch(({ auth, selectedPaymentMethodID }) => [auth.user?.customer_id, selectedPaymentMethodID])
      .pipe(skip(1))
      .subscribe(() => this.alerts.close());
    this.destroyRef.onDestroy(() => {
      this.alerts.close();
      this.state.dispatch(new checkout.ClearCompleteOrderValidation());
    });
  }

  /** Starts the checkout. Ignores further taps while the checkout is running. */
  async start() {
    if (this.isRunning()) return;
    this.isRunning.set(true);
    await this.attempt().finally(() => this.isRunning.set(false));
  }

  /** Runs the checkout once. Stops if the customer leaves the cart meanwhile. */
  private async attempt() {
    this.analytics.report('complete_order_button');
    // Closes the message that the last tap on the checkout button has shown.
    this.dialogs.close('toast');
    const visitor = await this.session.retryVisitor();
    if (this.destroyRef.destroyed) return;
    if (visitor === 'unidentified') return void this.dialogs.alertUnreachable();
    if (!(await this.autosaveForms.save()) || this.destroyRef.destroyed) return;
    let hasNotice = false;
    const subscription = this.finalPrice.notices.subscribe(({ problem, gift }) => (hasNotice ||= !!(problem || gift)));
    const isReady = await this.refresh().finally(() => subscription.unsubscribe());
    // Stops if the customer first has to read a message, or to choose the options of a free product.
    if (!isReady || this.destroyRef.destroyed || hasNotice || !this.dialogs.isNothingOpen()) return;
    let decision = this.decide();
    if (decision.next === 'check-position') {
      if (!(await this.isAtTable()) || this.destroyRef.destroyed) return;
      decision = this.decide({ isPositionKnown: true });
    }
    this.carryOut(decision);
  }

  /**
   * Requests a new price, and checks address and preorder time again. Resolves with true if the order has a price and
   * the store delivers to the address. Ignores whether the preorder time is valid, because the server checks it, too.
   */
  private async refresh(): Promise<boolean> {
    // Loads the summary while the price is requested, so that the summary opens without delay on slow connections.
    preloadPopup(sendOrderPopup);
    const [isPriced, isAddressServed] = await Promise.all([
      this.finalPrice.renew(),
      this.addressService.recheck({ ordering: true }),
      this.preorderCalendar.recheckSlot({ quietly: true }),
      this.loadEarlierOrders(),
    ]);
    return isPriced && isAddressServed && (!this.finalPrice.pending() || this.finalPrice.renew());
  }

  /**
   * Loads the customer's orders if they are unknown. The checkout warns about open orders. Also, the new order can only
   * be recognised in the list if the earlier ones are known.
   */
  private async loadEarlierOrders() {
    if (this.state.user() && !this.state.now(selectEarlierOrders))
      await Promise.race([this.customerLists.loadOrders(), delay(5000)]);
  }

  /** Validates every section of the page and decides about the next step. */
  private decide({ isPositionKnown = false } = {}): Decision {
    this.state.dispatch(
      new checkout.ClearCompleteOrderValidation(),
      new checkout.SetCompleteOrderValidation({ lastValidTimestamp: Date.now(), completeOrderValidations: [] }),
      ...this.validators.results().map(result => new checkout.AddUpdateCompleteOrderValidation(result)),
    );
    const state = this.state.now(appState => appState);
    const { delivery, takeaway, dineIn } = this.offeredMethods.offers();
    return decide(state.completeOrderValidation.completeOrderValidations, {
      isPositionUnknown: !isPositionKnown && this.dineInPosition.isRequired(),
      wasCouponOffered: this.wasCouponOffered,
      hasOnlyPromotions: !!state.cart.products?.every(line => line.promo),
      hasOpenOrder: !!selectOpenOrder(state),
      isOnlyDineIn: dineIn && !delivery && !takeaway,
    });
  }

  private carryOut(decision: Decision) {
    switch (decision.next) {
      case 'stop':
        return this.showProblem(decision.problem, decision.comment);
      case 'offer-coupon':
        this.wasCouponOffered = true;
        return void this.alerts.offerCoupon();
      case 'ask-about-open-order':
        return void this.alerts.warnOfOpenOrder();
      case 'send':
        return this.alerts.confirmOrder();
    }
  }

  /** Shows the problem, scrolls to its section and opens the popup that can solve it. */
  private showProblem(problem: CompleteOrderValidationEntry, comment: string) {
    const { id, modal, isRequired, isRequiredOptions = [], minOrderOptions = [], errorMessages } = problem;
    this.analytics.report('complete_order_invalid_data', { comment });
    const section = document.getElementById(sectionElementIds[id]);
    section?.scrollIntoView();
    // If a popup opens, the popup takes the focus instead.
    if (section && !modal) {
      const fields = focusableFields.map(selector => section.querySelector<HTMLElement>(selector));
      fields.find(Boolean)?.focus({ preventScroll: true });
      showInvalid(section);
    }
    if (modal === 'loginModal' && this.state.group()?.firebaseVerificationEnabled) this.loginPopups.openLogin();
    if (modal === 'selectDeliveryMethodModal') this.offeredMethods.startOrder();
    if (isRequired) {
      const OpenInvoice = checkout.SetInvoiceRequiredOpenModal;
      this.state.dispatch(new OpenInvoice(false), new OpenInvoice(true));
    }
    const [option] = [...isRequiredOptions, ...minOrderOptions];
    const title = option && (textFor(option.translations?.title, this.state.language()) || option.title);
    const message: string = this.translateService.instant(errorMessages[0]);
    // With `modal` or `isRequired`, a popup opens, too. The message is then at the top, so that both are visible.
    void this.dialogs.toast(title ? `*${title}: ${message}` : message, modal || isRequired ? { position: 'top' } : {});
  }

  private async isAtTable(): Promise<boolean> {
    const problem = await this.dineInPosition.findProblem(100);
    if (!problem || this.destroyRef.destroyed) return !problem;
    return (await this.dineInPosition.showProblem(problem, { isCheckout: true })) === 'success_complete_order';
  }
}
