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
import { cartPricesOf, actionsFor } from './price-answer';
import { type PriceNotices, noticesOf } from './price-news';
import { type Fees, buildPriceRequest, feesOf, priceInputs, selectDelivery } from './price-request';

/** What became of a request: a price, a refusal, a failure, or nothing while there is no store to ask for. */
interface PriceOutcome {
  response?: FinalPriceResponse;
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
  private readonly pricedOrder = signal<Order | undefined>(undefined);
  /** The price on show is not that of the order as it stands: the customer must not be charged by it. */
  readonly pending = computed(() => !isEqual(this.order(), this.pricedOrder()));

  /** In milliseconds. */
  private pricedAt = 0;
  /** The order that was last asked about. */
  private requestedOrder?: Order;
  private abortController = new AbortController();
  /** Whether the order has got its price, each time that is settled. */
  private readonly settled = new Subject<boolean>();
  /** Nothing can be ordered any more at the price that was on show. */
  readonly failed = this.settled.pipe(filter(success => !success));
  private isRenewing = false;
  /** The order has a new price, and is not about to be sent. */
  readonly changed = this.settled.pipe(filter(success => success && !this.isRenewing));
  /** What the customer has to hear of an answer; it waits for a page that shows the cart. */
  readonly notices = new BehaviorSubject<PriceNotices>({});
  private subscription?: Subscription;

  startListening() {
    this.subscription ??= from(this.state.visitorReady())
      .pipe(
        switchMap(() => this.state.watch(priceInputs)),
        debounceTime(600),
      )
      .subscribe(order => {
        if (!isEqual(order, this.requestedOrder)) void this.requestPrice();
      });
  }

  /** A fresh price at once. True when it has come, for the order as it then stands; a failure has been told. */
  async renew(): Promise<boolean> {
    // Whatever changes meanwhile has to be priced, too.
    this.startListening();
    await this.state.visitorReady();
    const settled = firstValueFrom(this.settled);
    this.isRenewing = true;
    void this.requestPrice();
    return settled.finally(() => (this.isRenewing = false));
  }

  /** Prices go by the hour, and coupons end. */
  isOld(): boolean {
    return Date.now() - this.pricedAt > 5 * 60_000;
  }

  private async requestPrice(): Promise<void> {
    this.abortController.abort();
    const { signal } = (this.abortController = new AbortController());
    const state = this.state.now(all => all);
    this.requestedOrder = priceInputs(state);
    this.pricedOrder.set(undefined);
    this.state.dispatch(new SetDisableFinalPrice(true));

    const outcome = await this.fetchPrice(state, signal).catch((error: unknown): PriceOutcome => ({ error }));
    if (signal.aborted) return;
    // The customer has changed during the request: the price is asked for anew.
    if (outcome.error instanceof SessionEnded) return this.requestPrice();
    if (!isEqual(this.state.now(priceInputs), this.requestedOrder)) {
      // The change has yet to come to rest, and brings the next request.
      this.requestedOrder = undefined;
      return;
    }
    const success = this.handleOutcome(outcome);
    this.state.dispatch(new SetDisableFinalPrice(false));
    this.settled.next(success);
  }

  /**
   * What delivery costs and how many bags an order takes depend on its totals, which only the answer brings. Where they
   * come out different from what was sent, the order is priced once more, so that the total fits.
   */
  private async fetchPrice(state: AppState, signal: AbortSignal): Promise<PriceOutcome> {
    const delivery = selectDelivery(state);
    const fetchWith = async (fees: Fees): Promise<PriceOutcome> => {
      const priceRequest = buildPriceRequest(state, fees);
      if (!priceRequest) return {};
      const response = await this.data.calculateFinalPrice(priceRequest, signal);
      return { response, prices: response.success ? cartPricesOf(response, fees, delivery) : undefined };
    };

    const first = await fetchWith(feesOf(state, state.cartPrices.cartPrices, state.cart.products));
    if (!first.prices) return first;
    const { deliveryCost, bagsByAmount } = first.prices;
    const newFees = feesOf(state, first.prices, first.response?.cart);
    return Number(newFees.cost) === Number(deliveryCost) && newFees.bags === bagsByAmount ? first : fetchWith(newFees);
  }

  /** True when the order has its price. */
  private handleOutcome({ response, prices, error }: PriceOutcome): boolean {
    if (response && prices) {
      try {
        this.apply(response, prices);
        return true;
      } catch (fault) {
        // An answer that can't be shown counts as a failure.
        console.error(fault);
        return this.handleOutcome({ error: fault });
      }
    }
    if (response) {
      void this.dialogs.alert(this.dialogs.errorText(response), { backdropDismiss: false });
    } else if (error && !(error instanceof RequestError && error.unauthorized)) {
      // The customer doesn't wait for what an empty cart costs: right after an order, it would sound as if that had
      // failed.
      if (this.isRenewing || this.order().cart?.length) void this.dialogs.alertUnreachable();
    }
    return false;
  }

  private apply(response: FinalPriceResponse, prices: CartPrices) {
    const state = this.state.now(state => state);
    const notices = noticesOf(state, response);
    this.state.dispatch(...actionsFor(response, prices, state));
    this.requestedOrder = this.state.now(priceInputs);
    this.pricedOrder.set(this.requestedOrder);
    this.pricedAt = Date.now();
    this.analytics.report('cart_calculation');
    if (notices.problem || notices.gift) this.notices.next({ ...this.notices.value, ...notices });
  }
}
