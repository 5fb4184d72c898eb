import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Action } from '@ngrx/store';
import { EMPTY, Subject, debounceTime, filter, firstValueFrom, switchMap } from 'rxjs';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import type { ApiResult } from '../../core/records/api-result';
import type { Store } from '../../core/records/store';
import { SetCustomerAllCoupons, SetHighestReward, SetRewards, SetUserPoints } from '../../core/store/loyalty';
import { CheckPendingOrdersFromFetch, SetOrdersArray, SetReservations, SetReviews } from '../../core/store/orders';
import { selectCurrentStore, selectHasKiosk, selectReservationStore } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { resumed } from '../../platform/app';
import { nativePlatform } from '../../platform/native-platform';
import { Channel } from '../channel/channel';
import { CustomerRecord } from '../record/customer-record';
import { Session } from '../session/session';
import { rewardProgress } from './reward-progress';

/** How long a line has to hold before all is asked for anew, in milliseconds. */
const reconnectDelay = 2000;

/** What the customer has at the server, as lists that pages show and ask for. */
@Injectable({ providedIn: 'root' })
export class CustomerLists {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly channel = inject(Channel);
  private readonly session = inject(Session);
  private readonly record = inject(CustomerRecord);
  readonly reloaded = new Subject<void>();
  private requestCount = 0;
  /** Who has last asked for a list in vain. */
  private readonly failedFor = new Map<string, string | undefined>();
  /** Which question each list on show has answered. */
  private readonly shownRequests = new Map<string, number>();
  private readonly changes = new Subject<{ list: string; actions: Action[] }>();

  /** A customer who was away has missed what was reported. A line that comes and goes is waited for. */
  startListening() {
    this.state
      .watch(({ auth }) => auth.user?.customer_id)
      .pipe(switchMap(customer => (customer ? this.reconnections(customer).pipe(debounceTime(reconnectDelay)) : EMPTY)))
      .subscribe(() => this.reload());

    // Who comes back to see where their food is doesn't wait for the next connection. A browser's page that was only out
    // of sight has missed nothing while the old one holds.
    const returned = nativePlatform() ? resumed.pipe(debounceTime(reconnectDelay)) : this.channel.silent;
    returned.pipe(filter(() => Boolean(this.state.user()))).subscribe(() => this.reloadOrders());
  }

  /** The server tells of a change, which holds against every answer that was asked for before. */
  applyChange(list: 'orders' | 'reservations', ...actions: Action[]) {
    this.state.dispatch(...actions);
    this.changes.next({ list, actions });
  }

  /** What is held of the customer, or could not be had, is loaded anew. What is on show stays until then. */
  private reload() {
    // Who has been asked about since the line is back has missed nothing.
    this.session.renewCustomer(reconnectDelay);
    if (this.state.now(state => state.customerCoupons.allCoupons) || this.hasFailed('coupons')) void this.loadCoupons();
    this.reloadOrders();
    this.reloaded.next();
  }

  private reloadOrders() {
    const { orders, reservations } = this.state.now(state => state);
    if (orders.ordersArray || this.hasFailed('orders')) void this.loadOrders();
    if (reservations.reservations || this.hasFailed('reservations')) void this.loadReservations();
  }

  /** What got no answer is asked for again as soon as the line is back; a refusal would only be told once more. */
  rememberFailure(list: string, response: ApiResult | null | undefined) {
    this.failedFor.set(list, response ? undefined : this.state.user()?.customer_id);
  }

  private hasFailed(list: string) {
    return this.failedFor.get(list) === this.state.user()?.customer_id;
  }

  private firstStore() {
    return firstValueFrom(this.state.watch(selectCurrentStore).pipe(filter(store => !!store)));
  }

  /** The first channel of a customer opens while all of it is being loaded, unless that has failed or it took long. */
  private reconnections(customer_id: string) {
    const start = Date.now();
    const hasFailedList = () => [...this.failedFor.values()].includes(customer_id);
    return this.channel.opened.pipe(
      filter(kind => kind === 'customer'),
      filter((_, earlier) => earlier > 0 || Date.now() > start + 10_000 || hasFailedList()),
    );
  }

  loadOrders() {
    return this.load(
      'orders',
      ({ vatBasedCustomerProductsActive }) => this.data.getUserOrders({ vatBasedCustomerProductsActive }),
      ({ data }) => data && [new SetOrdersArray(data), new CheckPendingOrdersFromFetch(data)],
    );
  }

  /** With how far they reach towards each reward. The server may also tell of a new card level. */
  loadPoints() {
    const { rewards = [], loyaltyCardLevelsActive } = this.state.group()?.points ?? {};
    const takeRecord = this.record.beginUpdate();
    return this.load(
      'points',
      () => this.data.fetchCustomerPoints({ loyaltyCardLevelsActive }),
      ({ data }) => {
        if (!data) return undefined;
        if (loyaltyCardLevelsActive) takeRecord(data.updatedCustomer);
        const progress = rewardProgress(rewards, data.pointsSystem?.active);
        return [new SetUserPoints(data), new SetRewards(progress.rewards), new SetHighestReward(progress.highest)];
      },
    );
  }

  /** Where the store runs a kiosk, with the coupons for it and fresh codes. */
  loadCoupons() {
    return this.load(
      'coupons',
      () => {
        const kiosk = this.state.now(selectHasKiosk);
        return this.data.getCustomerCoupons({ generate_kiosk_passwords: kiosk, fetchAlsoKioskCoupons: kiosk });
      },
      ({ coupons }) => coupons && [new SetCustomerAllCoupons(coupons)],
    );
  }

  loadReviews() {
    return this.load(
      'reviews',
      () => this.data.getReviews(),
      ({ data }) => data && [new SetReviews(data)],
    );
  }

  /** Those at the store whose tables the customer looks at; where the group takes bookings, those at all of its stores. */
  loadReservations() {
    const { active_reservation_app, group } = this.state.group() ?? {};
    return this.load(
      'reservations',
      () => {
        const store_id = (active_reservation_app ? group : this.state.now(selectReservationStore)?.store_id) ?? '';
        return this.data.fetchReservations({ store_id, active_reservation_app });
      },
      ({ reservations }) => reservations && [new SetReservations(reservations)],
    );
  }

  /**
   * Answers with what the server said, with null when it said nothing, with undefined when the customer has gone.
   * Without a good answer the old list stays, and so it does when a later question has been answered before. What is asked
   * for depends on the store, which may come later than the customer.
   */
  async load<A extends ApiResult>(
    list: string,
    fetch: (store: Store) => Promise<A>,
    toActions: (response: A) => Action[] | undefined,
  ) {
    const requestNumber = ++this.requestCount;
    const customer_id = this.state.user()?.customer_id;
    const hasSignedOut = () => customer_id !== this.state.user()?.customer_id;
    const store = this.state.currentStore() ?? (await this.firstStore());
    if (hasSignedOut()) return undefined;
    const changes: Action[] = [];
    const subscription = this.changes.subscribe(change => change.list === list && changes.push(...change.actions));
    const response = await responseOrNull(fetch(store));
    subscription.unsubscribe();
    if (hasSignedOut()) return undefined;
    this.rememberFailure(list, response);
    if (!response?.success || requestNumber < (this.shownRequests.get(list) ?? 0)) return response;
    this.shownRequests.set(list, requestNumber);
    this.state.dispatch(...(toActions(response) ?? []), ...changes);
    return response;
  }
}

/** What only one page has of the customer, that page loads anew when they are back from where nothing reached them. */
export const onReconnect = (load: () => unknown) =>
  inject(CustomerLists).reloaded.pipe(takeUntilDestroyed()).subscribe(load);
