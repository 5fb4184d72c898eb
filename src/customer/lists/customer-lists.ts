import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Action } from '@ngrx/store';
import { EMPTY, Subject, debounceTime, filter, firstValueFrom, merge, switchMap, timer } from 'rxjs';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import type { ApiResult } from '../../core/records/api-result';
import type { Order } from '../../core/records/order';
import type { Store } from '../../core/records/store';
import { SetCustomerAllCoupons, SetHighestReward, SetRewards, SetUserPoints } from '../../core/store/loyalty';
import {
  AddUpdateOrdersFromSocket,
  CheckPendingOrdersFromFetch,
  SetOrdersArray,
  SetReservations,
  SetReviews,
  UpdatePendingOrders,
} from '../../core/store/orders';
import { selectCurrentStore, selectHasKiosk, selectOrder, selectReservationStore } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { resumed, whileVisible } from '../../platform/app';
import { nativePlatform } from '../../platform/native-platform';
import { Channel } from '../channel/channel';
import { CustomerRecord } from '../record/customer-record';
import { Session } from '../session/session';
import { rewardProgress } from './reward-progress';

/** Time for which a new connection must last before lists are reloaded, in milliseconds. */
const reconnectDelay = 2000;

/** Loads the customer's orders, reservations, coupons, points and reviews, and reloads them after a lost connection. */
@Injectable({ providedIn: 'root' })
export class CustomerLists {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly channel = inject(Channel);
  private readonly session = inject(Session);
  private readonly record = inject(CustomerRecord);
  readonly reloaded = new Subject<void>();
  private requestCount = 0;
  /** For each list, the customer for whom the last request failed. */
  private readonly failedFor = new Map<string, string | undefined>();
  /** For each list, the number of the request whose response it shows. Responses to earlier requests are ignored. */
  private readonly shownRequests = new Map<string, number>();
  private readonly changes = new Subject<{ listName: string; apply: () => void }>();

  /** Reloads the lists after a reconnection, because events may have been missed meanwhile. */
  startListening() {
    this.state
      .watch(({ auth }) => auth.user?.customer_id)
      .pipe(switchMap(customer => (customer ? this.reconnections(customer).pipe(debounceTime(reconnectDelay)) : EMPTY)))
      .subscribe(() => this.reload());

    // Phone apps reload the orders whenever the customer returns to the app, usually to check an order. Browsers keep
    // the connection in the background, so they reload the orders only if the server has stopped responding.
    const ordersOutdated = nativePlatform() ? resumed.pipe(debounceTime(reconnectDelay)) : this.channel.timedOut;
    // Some company networks and antivirus programs block WebSockets or their messages. While the connection is lost,
    // reloads the orders every 30 seconds, but first after 5 seconds, since customers return to check an order.
    const connectionLost = this.state.watch(({ auth }) => !auth.internetConnectedFlag).pipe(filter(Boolean));
    const polling = whileVisible(merge(connectionLost, this.channel.alive), undefined).pipe(
      switchMap(isLost => (isLost ? timer(5000, 30_000) : EMPTY)),
    );
    merge(ordersOutdated, polling)
      .pipe(filter(() => Boolean(this.state.user())))
      .subscribe(() => this.reloadOrders());
  }

  /**
   * Dispatches a change that the server has reported. If the list is loading, dispatches the change again after the
   * response, because the response may be older than the change.
   */
  applyChange(listName: 'orders' | 'reservations', ...actions: Action[]) {
    this.change(listName, () => this.state.dispatch(...actions));
  }

  /** Adds an order that was just made, also to a list that is still loading. Keeps the server's version if there is one. */
  addOrder(order: Order) {
    this.change('orders', () => {
      const currentOrder = this.state.now(selectOrder(order)) ?? order;
      this.state.dispatch(new AddUpdateOrdersFromSocket(currentOrder), new UpdatePendingOrders(currentOrder));
    });
  }

  private change(listName: string, apply: () => void) {
    apply();
    this.changes.next({ listName, apply });
  }

  /** Reloads the lists that are loaded or whose last request got no response. The old lists stay visible meanwhile. */
  private reload() {
    // The connection opened `reconnectDelay` ago. If the customer's record was requested since then, it is up to date
    // and isn't requested again.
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

  /**
   * Remembers that a list got no response, so that it is reloaded after a reconnection. A refusal isn't remembered,
   * because the server would refuse again.
   */
  rememberFailure(listName: string, response: ApiResult | null | undefined) {
    this.failedFor.set(listName, response ? undefined : this.state.user()?.customer_id);
  }

  private hasFailed(listName: string) {
    return this.failedFor.get(listName) === this.state.user()?.customer_id;
  }

  private firstStore() {
    return firstValueFrom(this.state.watch(selectCurrentStore).pipe(filter(store => !!store)));
  }

  /**
   * Emits when the customer's channel opens again.
   *
   * Usually ignores the first opening, because the lists are loading at that time anyway. Emits for the first opening,
   * too, if a list has failed to load or if the channel took more than ten seconds to open.
   */
  private reconnections(customer_id: string) {
    const startedAt = Date.now();
    const hasFailedList = () => [...this.failedFor.values()].includes(customer_id);
    return this.channel.opened.pipe(
      filter(kind => kind === 'customer'),
      filter((_, index) => index > 0 || Date.now() > startedAt + 10_000 || hasFailedList()),
    );
  }

  loadOrders() {
    return this.load(
      'orders',
      ({ vatBasedCustomerProductsActive }) => this.data.getUserOrders({ vatBasedCustomerProductsActive }),
      ({ data }) => data && [new SetOrdersArray(data), new CheckPendingOrdersFromFetch(data)],
    );
  }

  /**
   * Loads the points and the progress towards each reward. The response may include a new card level of the customer.
   */
  loadPoints() {
    const { rewards = [], loyaltyCardLevelsActive } = this.state.group()?.points ?? {};
    const updateRecord = this.record.beginUpdate();
    return this.load(
      'points',
      () => this.data.fetchCustomerPoints({ loyaltyCardLevelsActive }),
      ({ data }) => {
        if (!data) return undefined;
        if (loyaltyCardLevelsActive) updateRecord(data.updatedCustomer);
        const progress = rewardProgress(rewards, data.pointsSystem?.active);
        return [new SetUserPoints(data), new SetRewards(progress.rewards), new SetHighestReward(progress.highest)];
      },
    );
  }

  /** Loads the coupons. If the store has a kiosk, also loads the kiosk's coupons and requests new kiosk codes. */
  loadCoupons() {
    return this.load(
      'coupons',
      () => {
        const hasKiosk = this.state.now(selectHasKiosk);
        return this.data.getCustomerCoupons({ generate_kiosk_passwords: hasKiosk, fetchAlsoKioskCoupons: hasKiosk });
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

  /**
   * Loads the table reservations at the chosen restaurant. Booking apps load the bookings at all stores of the group
   * instead.
   */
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
   * Waits until a store is selected, then loads a list. Keeps the displayed list if the request fails, or if a later
   * request was faster.
   *
   * Resolves with the response, with `null` if there was none, or with `undefined` if the customer has signed out.
   */
  async load<A extends ApiResult>(
    listName: string,
    fetch: (store: Store) => Promise<A>,
    toActions: (response: A) => Action[] | undefined,
  ) {
    const requestNumber = ++this.requestCount;
    const customer_id = this.state.user()?.customer_id;
    const hasSignedOut = () => customer_id !== this.state.user()?.customer_id;
    const store = this.state.currentStore() ?? (await this.firstStore());
    if (hasSignedOut()) return undefined;
    const changes: (() => void)[] = [];
    const subscription = this.changes.subscribe(change => change.listName === listName && changes.push(change.apply));
    const response = await responseOrNull(fetch(store));
    subscription.unsubscribe();
    if (hasSignedOut()) return undefined;
    this.rememberFailure(listName, response);
    if (!response?.success || requestNumber < (this.shownRequests.get(listName) ?? 0)) return response;
    this.shownRequests.set(listName, requestNumber);
    this.state.dispatch(...(toActions(response) ?? []));
    changes.forEach(apply => apply());
    return response;
  }
}

/** Calls `load` after each reconnection. For pages with customer data that `CustomerLists` doesn't reload. */
export const onReconnect = (load: () => unknown) =>
  inject(CustomerLists).reloaded.pipe(takeUntilDestroyed()).subscribe(load);
