import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Action } from '@ngrx/store';
import { Observable, debounceTime, filter } from 'rxjs';
import { DataStorageService, isSessionOver } from '../core/data/data-storage';
import type { Answer } from '../core/records/answer';
import { SetCustomerAllCoupons, SetHighestReward, SetRewards, SetUserPoints } from '../core/store/loyalty';
import { CheckPendingOrdersFromFetch, SetOrdersArray, SetReservations, SetReviews } from '../core/store/orders';
import { selectKioskSplit, selectReservationStore } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { resumed } from '../platform/app';
import { CustomerRecord } from './customer-record';
import { rewardProgress } from './reward-progress';

/** What the customer has at the server, as lists that pages show and ask for. */
@Injectable({ providedIn: 'root' })
export class CustomerLists {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly router = inject(Router);
  private readonly record = inject(CustomerRecord);
  private asked = 0;
  /** Which question each list on show has answered. */
  private readonly shown = new Map<string, number>();

  /** A phone app that was away has missed what was reported: the list on show is loaded anew. */
  follow() {
    this.back('orders').subscribe(() => this.loadOrders());
    this.back('reservations')
      .pipe(filter(() => Boolean(this.state.now(selectReservationStore)?.reservationQuenvoActive)))
      .subscribe(() => this.loadReservations());
  }

  private back(page: string): Observable<void> {
    const shown = () => Boolean(this.state.user()) && this.router.url.includes(page);
    return resumed.pipe(filter(shown), debounceTime(2000));
  }

  loadOrders() {
    const { vatBasedCustomerProductsActive } = this.state.currentStore() ?? {};
    return this.load(
      'orders',
      () => this.data.getUserOrders({ vatBasedCustomerProductsActive }),
      ({ data }) => data && [new SetOrdersArray(data), new CheckPendingOrdersFromFetch(data)],
    );
  }

  /** With how far they reach towards each reward. The server may also tell of a new card level. */
  loadPoints() {
    const { rewards = [], loyaltyCardLevelsActive } = this.state.group()?.points ?? {};
    const takeRecord = this.record.expect();
    return this.load(
      'points',
      () => this.data.fetchCustomerPoint({ loyaltyCardLevelsActive }),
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
    const kiosk = this.state.now(selectKioskSplit);
    return this.load(
      'coupons',
      () => this.data.getCustomerCoupons({ generate_kiosk_passwords: kiosk, fetchAlsoKioskCoupons: kiosk }),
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
    const store_id = (active_reservation_app ? group : this.state.now(selectReservationStore)?.store_id) ?? '';
    return this.load(
      'reservations',
      () => this.data.fetchReservations({ store_id, active_reservation_app }),
      ({ reservations }) => reservations && [new SetReservations(reservations)],
    );
  }

  /**
   * Answers with what the server said, with null when it said nothing, with undefined when the customer has gone.
   * Without a good answer the old list stays, and so it does when a later question has been answered before.
   */
  async load<A extends Answer>(list: string, ask: () => Promise<A>, show: (answer: A) => Action[] | undefined) {
    const question = ++this.asked;
    const customer_id = this.state.user()?.customer_id;
    const answer = await ask().catch((error: unknown) => (isSessionOver(error) ? undefined : null));
    if (customer_id !== this.state.user()?.customer_id) return undefined;
    if (!answer?.success || question < (this.shown.get(list) ?? 0)) return answer;
    this.shown.set(list, question);
    this.state.dispatch(...(show(answer) ?? []));
    return answer;
  }
}
