import { Injectable, computed, inject, signal } from '@angular/core';
import { isEqual } from 'es-toolkit';
import {
  BehaviorSubject,
  Subject,
  type Subscription,
  debounceTime,
  filter,
  firstValueFrom,
  from,
  switchMap,
} from 'rxjs';
import { DataStorageService, SessionEnded } from '../../core/data/data-storage';
import { RequestError } from '../../core/data/request';
import type { CartPrices, FinalPriceResponse } from '../../core/records/cart';
import { SetDisableFinalPrice } from '../../core/store/cart';
import type { AppState } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { injectDialogs } from '../../ui/dialogs';
import { cartPricesOf, changesOf } from './price-answer';
import { type PriceNews, newsOf } from './price-news';
import { type Fees, buildPriceRequest, feesOf, priceInputs, selectDelivery } from './price-request';

/** What became of a request: a price, a refusal, a failure, or nothing while there is no store to ask for. */
interface Outcome {
  answer?: FinalPriceResponse;
  prices?: CartPrices;
  error?: unknown;
}

type Order = ReturnType<typeof priceInputs>;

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

  private readonly order = this.state.select(priceInputs);
  /** The order whose price is on show. */
  private readonly priced = signal<Order | undefined>(undefined);
  /** The price on show is not that of the order as it stands: the customer must not be charged by it. */
  readonly pending = computed(() => !isEqual(this.order(), this.priced()));

  /** In milliseconds. */
  private pricedAt = 0;
  /** The order that was last asked about. */
  private asked?: Order;
  private request = new AbortController();
  /** Whether the order has got its price, each time that is settled. */
  private readonly settled = new Subject<boolean>();
  /** Nothing can be ordered any more at the price that was on show. */
  readonly failed = this.settled.pipe(filter(success => !success));
  private renewing = false;
  /** The order has a new price, and is not about to be sent. */
  readonly changed = this.settled.pipe(filter(success => success && !this.renewing));
  /** What the customer has to hear of an answer; it waits for a page that shows the cart. */
  readonly news = new BehaviorSubject<PriceNews>({});
  private following?: Subscription;

  startListening() {
    this.following ??= from(this.state.visitorReady())
      .pipe(
        switchMap(() => this.state.watch(priceInputs)),
        debounceTime(600),
      )
      .subscribe(order => {
        if (!isEqual(order, this.asked)) void this.ask();
      });
  }

  /** A fresh price at once. True when it has come, for the order as it then stands; a failure has been told. */
  async renew(): Promise<boolean> {
    // Whatever changes meanwhile has to be priced, too.
    this.startListening();
    await this.state.visitorReady();
    const settled = firstValueFrom(this.settled);
    this.renewing = true;
    void this.ask();
    return settled.finally(() => (this.renewing = false));
  }

  /** Prices go by the hour, and coupons end. */
  isOld(): boolean {
    return Date.now() - this.pricedAt > 5 * 60_000;
  }

  private async ask(): Promise<void> {
    this.request.abort();
    const { signal } = (this.request = new AbortController());
    const state = this.state.now(all => all);
    this.asked = priceInputs(state);
    this.priced.set(undefined);
    this.state.dispatch(new SetDisableFinalPrice(true));

    const outcome = await this.price(state, signal).catch((error: unknown): Outcome => ({ error }));
    if (signal.aborted) return;
    // The customer has changed during the request: the price is asked for anew.
    if (outcome.error instanceof SessionEnded) return this.ask();
    if (!isEqual(this.state.now(priceInputs), this.asked)) {
      // The change has yet to come to rest, and brings the next request.
      this.asked = undefined;
      return;
    }
    const success = this.showOutcome(outcome);
    this.state.dispatch(new SetDisableFinalPrice(false));
    this.settled.next(success);
  }

  /**
   * What delivery costs and how many bags an order takes depend on its totals, which only the answer brings. Where they
   * come out different from what was sent, the order is priced once more, so that the total fits.
   */
  private async price(state: AppState, signal: AbortSignal): Promise<Outcome> {
    const delivery = selectDelivery(state);
    const ask = async (dues: Fees): Promise<Outcome> => {
      const request = buildPriceRequest(state, dues);
      if (!request) return {};
      const answer = await this.data.calculateFinalPrice(request, signal);
      return { answer, prices: answer.success ? cartPricesOf(answer, dues, delivery) : undefined };
    };

    const first = await ask(feesOf(state, state.cartPrices.cartPrices, state.cart.products));
    if (!first.prices) return first;
    const { deliveryCost, bagsByAmount } = first.prices;
    const fitting = feesOf(state, first.prices, first.answer?.cart);
    return Number(fitting.cost) === Number(deliveryCost) && fitting.bags === bagsByAmount ? first : ask(fitting);
  }

  /** True when the order has its price. */
  private showOutcome({ answer, prices, error }: Outcome): boolean {
    if (answer && prices) {
      try {
        this.show(answer, prices);
        return true;
      } catch (fault) {
        // An answer that can't be shown counts as a failure.
        console.error(fault);
        return this.showOutcome({ error: fault });
      }
    }
    if (answer) {
      void this.dialogs.alert(this.dialogs.errorText(answer), { backdropDismiss: false });
    } else if (error && !(error instanceof RequestError && error.unauthorized)) {
      // The customer doesn't wait for what an empty cart costs: right after an order, it would sound as if that had
      // failed.
      if (this.renewing || this.order().cart?.length) void this.dialogs.alertUnreachable();
    }
    return false;
  }

  private show(answer: FinalPriceResponse, prices: CartPrices) {
    const order = this.state.now(state => state);
    const news = newsOf(order, answer);
    this.state.dispatch(...changesOf(answer, prices, order));
    this.asked = this.state.now(priceInputs);
    this.priced.set(this.asked);
    this.pricedAt = Date.now();
    this.analytics.report('cart_calculation');
    if (news.problem || news.gift) this.news.next({ ...this.news.value, ...news });
  }
}
