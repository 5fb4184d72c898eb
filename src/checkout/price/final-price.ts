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
  merge,
  switchMap,
} from 'rxjs';
import { DataStorageService, SessionEnded } from '../../core/data/data-storage';
import { LocalStorage } from '../../core/data/local-storage';
import { RequestError } from '../../core/data/request';
import type { CartPrices, FinalPriceResponse } from '../../core/records/cart';
import { SetDisableFinalPrice } from '../../core/store/cart';
import type { AppState } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { Channel } from '../../customer/channel/channel';
import { injectDialogs } from '../../ui/dialogs';
import { selectTickedPromotions } from '../coupons/coupon-problem';
import { type PriceNotices, noticesOf } from './price-notices';
import { type Fees, buildPriceRequest, feesOf, priceInputs, selectDelivery } from './price-request';
import { cartPricesOf, actionsFor } from './price-response';

/**
 * Result of a price request: `response` and `prices` after a success, only `response` after a refusal, only `error`
 * after a failure. Empty if there is no store.
 */
interface PriceOutcome {
  response?: FinalPriceResponse;
  prices?: CartPrices;
  error?: unknown;
}

type PriceInputs = ReturnType<typeof priceInputs>;

/**
 * Requests a new price from the server whenever the order changes. Ignores responses for an older order, because they
 * would undo the customer's last change.
 */
@Injectable({ providedIn: 'root' })
export class FinalPrice {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly localStorage = inject(LocalStorage);
  private readonly dialogs = injectDialogs();
  private readonly analytics = inject(AnalyticsService);
  private readonly channel = inject(Channel);

  private readonly order = this.state.select(priceInputs);
  /** The order to which the displayed price belongs. */
  private readonly pricedOrder = signal<PriceInputs | undefined>(undefined);
  /** True while the displayed price is outdated, because the order has changed. The order can't be sent meanwhile. */
  readonly pending = computed(() => !isEqual(this.order(), this.pricedOrder()));

  /** Time of the last price, in milliseconds. */
  private pricedAt = 0;
  /** Order whose price was requested last; undefined if the request has to be repeated. */
  private requestedOrder?: PriceInputs;
  private abortController = new AbortController();
  /** Emits after each request: true if the order has a price. */
  private readonly requestEnded = new Subject<boolean>();
  /** Emits when a price request has failed or was refused. */
  readonly failed = this.requestEnded.pipe(filter(success => !success));
  private isRenewing = false;
  /** Emits after each new price, except for a price requested by `renew()`. */
  readonly changed = this.requestEnded.pipe(filter(success => success && !this.isRenewing));
  /** Messages from the last responses. They wait here until a page with the cart shows them. */
  readonly notices = new BehaviorSubject<PriceNotices>({});
  private subscription?: Subscription;

  startListening() {
    this.subscription ??= from(this.state.visitorReady())
      .pipe(
        // After a reconnection or with a new token, repeats a request that got no response or was refused with a 401.
        switchMap(() =>
          merge(
            this.state.watch(priceInputs),
            this.state.watch(({ auth }) => auth.qv_token),
            this.channel.opened,
          ),
        ),
        debounceTime(600),
      )
      .subscribe(() => {
        if (!isEqual(this.order(), this.requestedOrder)) void this.requestPrice();
      });
  }

  /**
   * Requests a new price immediately. Resolves with true once the current order has a price. If the request fails,
   * shows the error and resolves with false.
   */
  async renew(): Promise<boolean> {
    // Listens to changes from now on, because a change during the request needs another price.
    this.startListening();
    await this.state.visitorReady();
    const result = firstValueFrom(this.requestEnded);
    this.isRenewing = true;
    void this.requestPrice();
    return result.finally(() => (this.isRenewing = false));
  }

  /** Returns whether the price is older than five minutes. Prices depend on the time of day, and coupons expire. */
  isOld(): boolean {
    return Date.now() - this.pricedAt > 5 * 60_000;
  }

  private async requestPrice(): Promise<void> {
    this.abortController.abort();
    const { signal } = (this.abortController = new AbortController());
    const state = this.state.now(appState => appState);
    this.requestedOrder = priceInputs(state);
    this.pricedOrder.set(undefined);
    this.state.dispatch(new SetDisableFinalPrice(true));

    const outcome = await this.fetchPrice(state, signal).catch((error: unknown): PriceOutcome => ({ error }));
    if (signal.aborted) return;
    // Requests the price again, because the customer has signed in or out meanwhile.
    if (outcome.error instanceof SessionEnded) return this.requestPrice();
    if (!isEqual(this.state.now(priceInputs), this.requestedOrder)) {
      // The order has changed. The next request follows after the debounce time.
      this.requestedOrder = undefined;
      return;
    }
    const { error } = outcome;
    if (error instanceof RequestError && (!error.status || error.unauthorized)) this.requestedOrder = undefined;
    const success = this.handleOutcome(outcome);
    this.state.dispatch(new SetDisableFinalPrice(false));
    this.requestEnded.next(success);
  }

  /**
   * Requests the price, with delivery cost and bags for the last known totals. If the new totals change the delivery
   * cost or the number of bags, requests the price a second time.
   */
  private async fetchPrice(state: AppState, signal: AbortSignal): Promise<PriceOutcome> {
    const delivery = selectDelivery(state);
    const fetchWith = async (fees: Fees): Promise<PriceOutcome> => {
      const priceRequest = buildPriceRequest(state, fees);
      if (!priceRequest) return {};
      const response = await this.data.calculateFinalPrice(priceRequest, signal);
      return { response, prices: response.success ? cartPricesOf(response, fees, delivery) : undefined };
    };

    const firstOutcome = await fetchWith(feesOf(state, state.cartPrices.cartPrices, state.cart.products));
    if (!firstOutcome.prices) return firstOutcome;
    const { deliveryCost, bagsByAmount } = firstOutcome.prices;
    const newFees = feesOf(state, firstOutcome.prices, firstOutcome.response?.cart);
    return Number(newFees.cost) === Number(deliveryCost) && newFees.bags === bagsByAmount
      ? firstOutcome
      : fetchWith(newFees);
  }

  /** Applies the new price, or shows the error. Returns whether the order has a price. */
  private handleOutcome({ response, prices, error }: PriceOutcome): boolean {
    if (response && prices) {
      try {
        this.apply(response, prices);
        return true;
      } catch (applyError) {
        // A response that can't be shown counts as a failed request.
        console.error(applyError);
        return this.handleOutcome({ error: applyError });
      }
    }
    if (response) {
      void this.dialogs.alert(this.dialogs.serverMessage(response), { backdropDismiss: false });
    } else if (error && !(error instanceof RequestError && error.unauthorized)) {
      // Shows no error for an empty cart. Right after an order, the customer would think that the order has failed.
      if (this.isRenewing || this.order().cart?.length) void this.dialogs.alertUnreachable();
    }
    return false;
  }

  private apply(response: FinalPriceResponse, prices: CartPrices) {
    const state = this.state.now(state => state);
    const notices = noticesOf(state, response);
    this.state.dispatch(...actionsFor(response, prices, state));
    // Saves that the server has unticked a promotion. A reload would otherwise tick it again, and with it select online
    // payment.
    const { checkboxPromotions } = response;
    if (checkboxPromotions && this.state.now(selectTickedPromotions).length < selectTickedPromotions(state).length)
      this.localStorage.write('checkboxPromotions', checkboxPromotions);
    this.requestedOrder = this.state.now(priceInputs);
    this.pricedOrder.set(this.requestedOrder);
    this.pricedAt = Date.now();
    this.analytics.report('cart_calculation');
    if (notices.problem || notices.gift) this.notices.next({ ...this.notices.value, ...notices });
  }
}
