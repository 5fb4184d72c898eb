import { Injectable, computed, inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import type { Order } from '../../core/records/order';
import type { BillingInfo, PaymentGatewayId } from '../../core/records/payment';
import * as checkout from '../../core/store/checkout';
import { selectIsVisitorKnown } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { CardConfirmation } from '../../customer/bank/card-confirmation';
import { PaymentPopups } from '../../customer/bank/payment-popups';
import { navigationToBankPopup } from '../../customer/popups';
import { CustomerRecord } from '../../customer/record/customer-record';
import { nativePlatform } from '../../platform/native-platform';
import { injectDialogs } from '../../ui/dialogs';
import { billingInfoPopup, paymentFramePopup } from '../popups';
import { BillingAddress } from './billing-address';
import { cardGateways, cardPageVisibility } from './card-accounts';
import { CardCharges } from './card-charges';
import { emailProblem, findEmail } from './find-email';
import { gatewayInfo } from './gateways';
import { type Payable, asPayable } from './payable';
import { PaymentStatus, injectPaymentCheck } from './payment-check';
import { type CardChoice, type Payment, frameSize, paymentPageUrl } from './payment-page';
import { RecentCharges } from './recent-charges';
import { cardDataFor, matchCards, tokenOf } from './saved-cards';

/** URLs of the pages on which the customer can pay. Leaving such a page closes the payment popups. */
const pagesWithPayments =
  /^\/(orders|catalog|payment-cards|reservations|reservationSystem\/reservation-(catalog|my-dates))\b/;

/** Starts online payments. Also provides the customer's saved cards and the gateways that accept them. */
@Injectable({ providedIn: 'root' })
export class PaymentGatewaysService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly customerRecord = inject(CustomerRecord);
  private readonly billingAddress = inject(BillingAddress);
  private readonly cardCharges = inject(CardCharges);
  private readonly cardConfirmation = inject(CardConfirmation);
  private readonly canPay = injectPaymentCheck();
  private readonly paymentStatus = inject(PaymentStatus);
  private readonly recentCharges = inject(RecentCharges);

  private readonly stores = this.state.select(({ stores }) => stores.stores ?? []);
  /** Gateways that accept saved cards, by store. */
  readonly gatewaysByStore = computed(() => cardGateways(this.stores(), this.state.user()));
  /**
   * The customer's saved cards, each with the stores that accept it. Empty for guests at a table: they share an account,
   * so its cards belong to others.
   */
  readonly cards = computed(() => {
    const { cards = [], only_dinein } = this.state.user() ?? {};
    return matchCards(only_dinein ? [] : cards, this.stores(), this.gatewaysByStore());
  });
  private readonly currentPayment = inject(PaymentPopups).currentPayment;

  /** Returns whether a payment is in progress, or was made so recently that the server may not know it yet. */
  isPaying(payable: Payable): boolean {
    const { type, order_id, store_id } = payable;
    const { purpose, order } = this.currentPayment() ?? {};
    const isInProgress = purpose === type && order?.order_id === order_id && order?.store_id === store_id;
    return isInProgress || this.recentCharges.isPending(payable);
  }

  startListening() {
    this.state
      // Waits until the login state is known, because only some customers see the page of saved cards.
      .watch(state => {
        const { stores } = state.stores;
        return selectIsVisitorKnown(state) && !!stores && [stores, state.auth.user];
      })
      .pipe(filter(Boolean))
      .subscribe(() => this.updateCardPageVisibility());
    this.router.events
      .pipe(filter(event => event instanceof NavigationStart && pagesWithPayments.test(this.router.url)))
      .subscribe(() => this.closePopups());
  }

  private updateCardPageVisibility() {
    const visibility = cardPageVisibility(this.gatewaysByStore(), this.state.user());
    this.state.dispatch(
      new checkout.SetShowPaymentCards(visibility.everybody),
      new checkout.SetShowPaymentCardsAdminOnly(visibility.admins),
      new checkout.SetShowPaymentCardsCustomerOnly(visibility.selectedCustomers),
    );
  }

  /** Pays an order that the server has created but that is not paid yet. */
  async payOrder(order: Order, id: PaymentGatewayId, cardChoice: CardChoice & Pick<Payment, 'isRetry'>) {
    const { store_id, grand_total: amount = 0 } = order;
    const config = this.stores().find(store => store.store_id === store_id)?.paymentGateways?.[id];
    if (!config?.active) return;
    await this.pay({
      gateway: { ...config, id, store_id },
      purpose: 'order',
      order,
      amount,
      ...cardChoice,
    });
  }

  /** Starts a payment and resolves once its result is known. */
  async pay(payment: Payment) {
    this.currentPayment.set(payment);
    try {
      await this.startPayment(payment);
      await this.cardConfirmation.whenClosed();
      const { purpose: type, order } = payment;
      const endReason =
        order && type !== 'saveCard' && (await firstValueFrom(this.paymentStatus.poll(asPayable(type, order))));
      // Closes an error message about the connection, because the customer can't or needn't pay any more.
      if (endReason) this.dialogs.close('errorMessages.problem_reaching_server');
    } finally {
      if (this.currentPayment() === payment) this.currentPayment.set(undefined);
    }
  }

  /** Asks the customer for data that the bank requires, then charges the saved card or opens the bank's page. */
  private async startPayment(payment: Payment) {
    const { gateway, card } = payment;
    const { page, wantsEmail, wantsAddress, wantsConfirmation } = gatewayInfo(gateway.id);
    const token = tokenOf(cardDataFor(card, gateway.store_id));
    if (token && !wantsAddress) return this.cardCharges.charge(payment);
    if (!page || (wantsEmail && !(await this.ensureEmail()))) return;
    const address = wantsAddress ? await this.billingAddress.collect(payment) : {};
    if (!address) return;
    if (token && wantsConfirmation) return this.cardCharges.chargeAfterConfirmation(payment, address);
    const { purpose, order, isRetry } = payment;
    // The order may have been paid in another window, before this attempt or while the customer filled in a form.
    const mayBePaid = isRetry || wantsEmail || wantsAddress;
    if (mayBePaid && order && purpose !== 'saveCard' && !(await this.canPay(asPayable(purpose, order)))) return;
    await this.openPage(payment, address, token);
  }

  /**
   * Closes the popups of a payment when the customer leaves the page. The payment page of NBG Simplify stays open until
   * the customer has paid or closes it.
   */
  private closePopups() {
    this.dialogs.close(billingInfoPopup.id);
    if (!this.state.now(({ orders }) => orders.nbgSimplifyPopupOpen)) this.dialogs.close(paymentFramePopup.id);
  }

  private async ensureEmail(): Promise<boolean> {
    const { email: savedEmail, only_dinein } = this.state.user() ?? {};
    // Guests at a table share an account, so the saved email may belong to an earlier guest.
    if (savedEmail && !only_dinein) return true;
    const { role, values } = await this.dialogs.alert('please-add-email-to-complete-payment', {
      header: 'Email',
      backdropDismiss: false,
      inputs: [{ name: 'email', type: 'email', placeholder: 'write-email-here' }],
      buttons: [
        { text: 'popups.magic-login-confirmation.cancel', role: 'cancel' },
        { text: 'OK', role: 'confirm', handler: ({ email }: { email: string }) => this.validateEmail(email) },
      ],
    });
    const email = findEmail(values?.['email']);
    if (role !== 'confirm' || !email) return false;
    const hideSpinner = this.dialogs.showSpinner();
    const isSaved = await this.customerRecord.save(() => ({ email }));
    hideSpinner();
    return isSaved || this.ensureEmail();
  }

  private validateEmail(text: string): boolean {
    const problem = emailProblem(text);
    if (problem) void this.dialogs.toast(problem);
    return !problem;
  }

  private async openPage(payment: Payment, address: BillingInfo, token?: string) {
    const { gateway, purpose, order } = payment;
    const { page } = gatewayInfo(gateway.id);
    const bank_link = this.state.now(state => paymentPageUrl(payment, state, address, token));
    if (page?.opens === 'framed' || (page?.opens === 'outside-on-phones' && !nativePlatform())) {
      const size = page.size ?? frameSize(page);
      this.paymentStatus.markLeftForBank();
      await this.dialogs.open(paymentFramePopup, { flag: page.flag, address: bank_link }, { size });
      return;
    }
    this.dialogs.close(navigationToBankPopup.id);
    await this.dialogs.open(navigationToBankPopup, {
      bank_link,
      order_id: order?.order_id,
      store_id: gateway.store_id,
      type: purpose === 'reservation' ? purpose : 'order',
    });
  }
}
