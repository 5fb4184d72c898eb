import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { filter } from 'rxjs';
import type { CompleteOrderValidationEntry } from '../core/records/cart';
import * as checkout from '../core/store/checkout';
import { selectCurrentStore } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { DineInPosition } from '../ordering/dine-in/dine-in-position';
import { OfferedMethods } from '../ordering/delivery-method/offered-methods';
import { AnalyticsService } from '../realtime/analytics';
import { LoginPopupsService } from '../realtime/login-popups';
import { AutosaveForms } from '../ui/autosave-form';
import { injectDialogs } from '../ui/dialogs';
import { textFor } from '../ui/texts/text-for';
import { CartAlertsService } from './cart-alerts';
import { type Situation, anchors, decide } from './checkout-decision';
import { openOrder } from './open-orders';

/**
 * What happens behind the checkout button: what is still being typed is saved, the order gets a fresh price and the
 * address a fresh check, every section on the page says whether it is content, and one decision follows. Each cart
 * provides a pass of its own, which ends with it.
 */
@Injectable()
export class CheckoutPass {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly texts = inject(TranslateService);
  private readonly analytics = inject(AnalyticsService);
  private readonly forms = inject(AutosaveForms);
  private readonly logins = inject(LoginPopupsService);
  private readonly methods = inject(OfferedMethods);
  private readonly position = inject(DineInPosition);
  private readonly alerts = inject(CartAlertsService);

  private readonly preparing = signal(false);
  /** An address that is just being checked may yet become the one to deliver to. */
  private readonly asking = this.state.select(
    ({ disableFinalPrice, deliveryMethodAddress, manuallyTriggerFinalPriceCheckAddress: fresh }) =>
      disableFinalPrice.disableFinalPrice || fresh.checkAddressLoading || !!deliveryMethodAddress.checkSelectedAddress,
  );
  /** Nothing can be ordered before this has ended. */
  readonly busy = computed(() => this.preparing() || this.asking());
  private couponOffered = false;

  constructor() {
    this.state
      .watch(({ manuallyTriggerFinalPriceCheckAddress: fresh }) => fresh.finalPriceSuccess && fresh.checkAddressSuccess)
      .pipe(filter(Boolean))
      .subscribe(() => void this.run());
    inject(DestroyRef).onDestroy(() => {
      this.alerts.close();
      this.state.dispatch(
        new checkout.ManualTriggerFinalPriceCheckAddressSetTriggerFinalPriceTimestamp(null),
        new checkout.SetFinalPriceSuccess(false),
        new checkout.SetCheckAddressSuccess(false),
        new checkout.ClearCompleteOrderValidation(),
      );
    });
  }

  async start() {
    this.analytics.vlAnalyticsMessage('complete_order_button');
    if (!(await this.during(this.forms.save()))) return;
    const now = `${Date.now()}`;
    const address = this.state.now(({ deliveryMethodAddress }) => deliveryMethodAddress.selectedAddress);
    this.state.dispatch(
      new checkout.SetFinalPriceSuccess(false),
      new checkout.SetCheckAddressSuccess(!address),
      ...(address ? [new checkout.SetTriggerCheckAddressTimestamp(now)] : []),
      new checkout.ManualTriggerFinalPriceCheckAddressSetTriggerFinalPriceTimestamp(now),
    );
  }

  private async run() {
    const lastValidTimestamp = Date.now();
    this.state.dispatch(
      new checkout.ClearCompleteOrderValidation(),
      new checkout.SetCompleteOrderValidation({ lastValidTimestamp, completeOrderValidations: [] }),
    );
    // The sections answer at once.
    await delay(0);
    const state = this.state.now(all => all);
    const pass = state.completeOrderValidation;
    if (pass.lastValidTimestamp !== lastValidTimestamp) return;
    await this.goOn(pass.completeOrderValidations, {
      positionUnknown: !!selectCurrentStore(state)?.dineinGpsCheck && !!state.deliveryMethodAddress.dineIn,
      couponOffered: this.couponOffered,
      onlyPromotions: !!state.cart.products?.every(line => line.promo),
      hasOpenOrder: !!openOrder(state),
      payment: state.selectedPaymentMethodID.selectedPaymentMethodID,
    });
  }

  private async goOn(verdicts: CompleteOrderValidationEntry[], situation: Situation): Promise<void> {
    const decision = decide(verdicts, situation);
    switch (decision.next) {
      case 'stop':
        return this.explain(decision.problem, decision.comment);
      case 'check-position':
        if (await this.isAtTable()) await this.goOn(verdicts, { ...situation, positionUnknown: false });
        return;
      case 'offer-coupon':
        this.couponOffered = true;
        return this.alerts.openActivateCouponAlert();
      case 'ask-about-open-order':
        return this.alerts.openPendingOrderAlert();
      case 'send':
        return this.alerts.presentSendOrderModal();
      case 'pay':
        return this.alerts.presentSendOrderAndPayModal();
    }
  }

  /** Says what is missing, leads there, and opens what can help. */
  private explain(problem: CompleteOrderValidationEntry, comment: string) {
    const { id, modal, isRequired, isRequiredOptions = [], minOrderOptions = [], errorMessages } = problem;
    this.analytics.vlAnalyticsMessage('complete_order_invalid_data', { comment });
    document.getElementById(anchors[id])?.scrollIntoView({ block: 'center' });
    if (modal === 'loginModal' && this.state.group()?.firebaseVerificationEnabled) this.logins.askLogin();
    if (modal === 'selectDeliveryMethodModal') this.methods.startOrderNow();
    if (isRequired) {
      const Ask = checkout.SetInvoiceRequiredOpenModal;
      this.state.dispatch(new Ask(false), new Ask(true));
    }
    const [option] = [...isRequiredOptions, ...minOrderOptions];
    const title = option && (textFor(option.translations?.title, this.state.language()) || option.title);
    const message: string = this.texts.instant(errorMessages[0]);
    // A prompt that has just opened stays readable.
    void this.dialogs.toast(title ? `*${title}: ${message}` : message, { position: modal ? 'top' : 'middle' });
  }

  private async isAtTable(): Promise<boolean> {
    const problem = await this.during(this.position.problem(100));
    return !problem || (await this.position.explain(problem, { completeOrder: true })) === 'success_complete_order';
  }

  private async during<T>(work: Promise<T>): Promise<T> {
    this.preparing.set(true);
    return work.finally(() => this.preparing.set(false));
  }
}
