import { Injectable, inject } from '@angular/core';
import { isEqual } from 'es-toolkit';
import { debounceTime, filter, first, firstValueFrom, switchMap } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import { RequestError } from '../core/data/request';
import type { CartPrices, FinalPriceResponse } from '../core/records/cart';
import { SetDisableFinalPrice } from '../core/store/cart';
import { SetFinalPriceSuccess } from '../core/store/checkout';
import type { AppState } from '../core/store/root';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../realtime/analytics';
import { injectDialogs } from '../ui/dialogs';
import { type DeliveryCharge, deliveryCharge } from './delivery-cost';
import { cartPricesOf, changesOf } from './price-answer';
import { buildPriceRequest, priceInputs, selectDelivery } from './price-request';

/** What became of a request: a price, a refusal, a failure, or nothing while there is no store to ask for. */
interface Outcome {
  answer?: FinalPriceResponse;
  prices?: CartPrices;
  error?: unknown;
}

/**
 * Has the server price the order whenever something has changed that bears on it. One request at a time, always for the
 * newest order: the answer to an older one would undo the change.
 */
@Injectable({ providedIn: 'root' })
export class FinalPrice {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly analytics = inject(AnalyticsService);

  /** The order that has its price or is about to get it. */
  private known?: ReturnType<typeof priceInputs>;
  private request = new AbortController();
  /** The checkout waits for the outcome. */
  private awaited = false;

  follow() {
    const customerKnown = this.state
      .watch(({ auth }) => auth.loginState === 'no_login' || auth.loginState === 'login_completed')
      .pipe(first(Boolean));
    customerKnown
      .pipe(
        switchMap(() => this.state.watch(priceInputs)),
        debounceTime(600),
      )
      .subscribe(order => {
        if (!isEqual(order, this.known)) void this.run();
      });

    // The checkout may have asked before anybody could answer.
    customerKnown
      .pipe(
        switchMap(() =>
          this.state.watch(state => state.manuallyTriggerFinalPriceCheckAddress.triggerFinalPriceTimestamp),
        ),
      )
      .subscribe(time => {
        this.awaited = !!time;
        if (!time) return;
        this.state.dispatch(new SetFinalPriceSuccess(false));
        void this.run();
      });
  }

  private async run() {
    this.request.abort();
    const { signal } = (this.request = new AbortController());
    const state = this.state.now(all => all);
    this.known = priceInputs(state);
    this.state.dispatch(new SetDisableFinalPrice(true));

    const outcome = await this.price(state, signal).catch((error: unknown): Outcome => ({ error }));
    if (this.awaited) await this.addressChecked();
    if (signal.aborted) return;
    if (!isEqual(this.state.now(priceInputs), this.known)) {
      // The change has yet to come to rest, and brings the next request.
      this.known = undefined;
      return;
    }
    try {
      this.take(outcome);
    } finally {
      this.state.dispatch(new SetDisableFinalPrice(false));
      if (this.awaited) this.state.dispatch(new SetFinalPriceSuccess(!!outcome.prices));
      this.awaited = false;
    }
  }

  /**
   * The totals have a say in what delivery costs, which is free from an amount on. Where they ask for another cost than
   * was sent, the order is priced once more, so that nobody sees a total that doesn't fit.
   */
  private async price(state: AppState, signal: AbortSignal): Promise<Outcome> {
    const delivery = selectDelivery(state);
    const ask = async (charge: DeliveryCharge): Promise<Outcome> => {
      const request = buildPriceRequest(state, charge);
      if (!request) return {};
      const answer = await this.data.calculateFinalPrice(request, signal);
      return { answer, prices: answer.success ? cartPricesOf(answer, charge.cost, delivery) : undefined };
    };

    const first = await ask(deliveryCharge(delivery, state.cartPrices.cartPrices, state.cart.products));
    if (!first.prices) return first;
    const fitting = deliveryCharge(delivery, first.prices, first.answer?.cart);
    return Number(fitting.cost) === Number(first.prices.deliveryCost) ? first : ask(fitting);
  }

  /** The checkout has the address checked at the same time, which may come back with other terms. */
  private addressChecked() {
    const checking = this.state.watch(state => state.manuallyTriggerFinalPriceCheckAddress.checkAddressLoading);
    return firstValueFrom(checking.pipe(filter(loading => !loading)));
  }

  private take({ answer, prices, error }: Outcome) {
    if (answer && prices) {
      const changes = this.state.now(state => changesOf(answer, prices, state));
      this.state.dispatch(...changes);
      this.known = this.state.now(priceInputs);
      this.analytics.vlAnalyticsMessage('cart_calculation');
    } else if (answer) {
      void this.dialogs.alert(this.dialogs.reason(answer), { backdropDismiss: false });
    } else if (error && !(error instanceof RequestError && error.unauthorized)) {
      void this.dialogs.unreachable();
    }
  }
}
