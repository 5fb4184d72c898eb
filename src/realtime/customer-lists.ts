import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Action } from '@ngrx/store';
import { Observable, debounceTime, filter } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import { CheckPendingOrdersFromFetch, SetOrdersArray, SetReservations } from '../core/store/orders';
import { injectState } from '../core/store/state';
import { resumed } from '../platform/app';

/** A phone app that was away has missed what was reported: the list on show is loaded anew. */
@Injectable({ providedIn: 'root' })
export class CustomerLists {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly router = inject(Router);

  follow() {
    this.back('orders').subscribe(() => this.loadOrders());
    this.back('reservations')
      .pipe(filter(() => Boolean(this.state.currentStore()?.reservationQuenvoActive)))
      .subscribe(() => this.loadReservations());
  }

  private back(page: string): Observable<void> {
    const shown = () => Boolean(this.state.user()) && this.router.url.includes(page);
    return resumed.pipe(filter(shown), debounceTime(2000));
  }

  /** Answers with what the server said, with null when it said nothing. */
  loadOrders() {
    const { vatBasedCustomerProductsActive } = this.state.currentStore() ?? {};
    return this.load(
      () => this.data.getUserOrders({ vatBasedCustomerProductsActive }),
      ({ data }) => data && [new SetOrdersArray(data), new CheckPendingOrdersFromFetch(data)],
    );
  }

  private loadReservations() {
    const { store_id = '' } = this.state.currentStore() ?? {};
    const { active_reservation_app } = this.state.group() ?? {};
    return this.load(
      () => this.data.fetchReservations({ store_id, active_reservation_app }),
      ({ reservations }) => reservations && [new SetReservations(reservations)],
    );
  }

  /** Without a good answer the old list stays; after a sign-out a late one is nobody's. */
  private async load<A>(ask: () => Promise<A>, show: (answer: A) => Action[] | undefined) {
    const customer_id = this.state.user()?.customer_id;
    const answer = await ask().catch(() => null);
    if (answer && customer_id === this.state.user()?.customer_id) this.state.dispatch(...(show(answer) ?? []));
    return answer;
  }
}
