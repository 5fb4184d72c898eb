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
const settling = 2000;

/** What the customer has at the server, as lists that pages show and ask for. */
@Injectable({ providedIn: 'root' })
export class CustomerLists {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly channel = inject(Channel);
  private readonly session = inject(Session);
  private readonly record = inject(CustomerRecord);
  readonly renewed = new Subject<void>();
  private asked = 0;
  /** Who has last asked for a list in vain. */
  private readonly missedBy = new Map<string, string | undefined>();
  /** Which question each list on show has answered. */
  private readonly shown = new Map<string, number>();
  private readonly reported = new Subject<{ list: string; news: Action[] }>();

  /** A customer who was away has missed what was reported. A line that comes and goes is waited for. */
  startListening() {
    this.state
      .watch(({ auth }) => auth.user?.customer_id)
      .pipe(switchMap(customer => (customer ? this.reopened(customer).pipe(debounceTime(settling)) : EMPTY)))
      .subscribe(() => this.renew());

    // Who comes back to see where their food is doesn't wait for the next connection. A browser's page that was only out
    // of sight has missed nothing while the old one holds.
    const returned = nativePlatform() ? resumed.pipe(debounceTime(settling)) : this.channel.silent;
    returned.pipe(filter(() => Boolean(this.state.user()))).subscribe(() => this.renewOrders());
  }

  /** The server tells of a change, which holds against every answer that was asked for before. */
  report(list: 'orders' | 'reservations', ...news: Action[]) {
    this.state.dispatch(...news);
    this.reported.next({ list, news });
  }

  /** What is held of the customer, or could not be had, is loaded anew. What is on show stays until then. */
  private renew() {
    // Who has been asked about since the line is back has missed nothing.
    this.session.renewCustomer(settling);
    if (this.state.now(state => state.customerCoupons.allCoupons) || this.isMissed('coupons')) void this.loadCoupons();
    this.renewOrders();
    this.renewed.next();
  }

  private renewOrders() {
    const { orders, reservations } = this.state.now(state => state);
    if (orders.ordersArray || this.isMissed('orders')) void this.loadOrders();
    if (reservations.reservations || this.isMissed('reservations')) void this.loadReservations();
  }

  /** What got no answer is asked for again as soon as the line is back; a refusal would only be told once more. */
  note(list: string, answer: ApiResult | null | undefined) {
    this.missedBy.set(list, answer ? undefined : this.state.user()?.customer_id);
  }

  private isMissed(list: string) {
    return this.missedBy.get(list) === this.state.user()?.customer_id;
  }

  private firstStore() {
    return firstValueFrom(this.state.watch(selectCurrentStore).pipe(filter(store => !!store)));
  }

  /** The first channel of a customer opens while all of it is being loaded, unless that has failed or it took long. */
  private reopened(customer_id: string) {
    const start = Date.now();
    const lacksList = () => [...this.missedBy.values()].includes(customer_id);
    return this.channel.opened.pipe(
      filter(kind => kind === 'customer'),
      filter((_, earlier) => earlier > 0 || Date.now() > start + 10_000 || lacksList()),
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
    ask: (store: Store) => Promise<A>,
    show: (answer: A) => Action[] | undefined,
  ) {
    const question = ++this.asked;
    const customer_id = this.state.user()?.customer_id;
    const hasGone = () => customer_id !== this.state.user()?.customer_id;
    const store = this.state.currentStore() ?? (await this.firstStore());
    if (hasGone()) return undefined;
    const news: Action[] = [];
    const listening = this.reported.subscribe(one => one.list === list && news.push(...one.news));
    const answer = await responseOrNull(ask(store));
    listening.unsubscribe();
    if (hasGone()) return undefined;
    this.note(list, answer);
    if (!answer?.success || question < (this.shown.get(list) ?? 0)) return answer;
    this.shown.set(list, question);
    this.state.dispatch(...(show(answer) ?? []), ...news);
    return answer;
  }
}

/** What only one page has of the customer, that page loads anew when they are back from where nothing reached them. */
export const onReconnect = (load: () => unknown) =>
  inject(CustomerLists).renewed.pipe(takeUntilDestroyed()).subscribe(load);
