import { Injectable, inject } from '@angular/core';
import { isEqual } from 'es-toolkit';
import { filter, switchMap } from 'rxjs';
import { SetNoLocationDineInModalOpen } from '../../core/store/delivery';
import type { AppState } from '../../core/store/root';
import { selectCurrentStore } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { type PopupOptions, injectDialogs } from '../../ui/dialogs';
import { CheckLocationDistanceService } from '../address/location-distance';
import { noLocationDineInPopup } from '../popups';

/** A table is for customers who are there; some stores check it. */
@Injectable({ providedIn: 'root' })
export class DineInPosition {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly distance = inject(CheckLocationDistanceService);

  startListening() {
    this.state
      .watch(state => (selectCurrentStore(state)?.dinein ? state.currentStore.currentStoreId : null))
      .pipe(filter(Boolean))
      .subscribe(() => this.state.dispatch(new SetNoLocationDineInModalOpen('loading')));
    this.state
      .watch(chosenTable, { debounce: 500 })
      .pipe(
        switchMap(async table => table && { table, problem: table.dineinGpsCheck ? await this.problem() : undefined }),
      )
      .subscribe(result => result && this.reportResult(result.table, result.problem));
  }

  /** Whether an order has to be sent from the table. A service is booked before its customer is there. */
  isAsked(): boolean {
    const { dineIn, selectedDineInTable } = this.state.now(state => state.deliveryMethodAddress);
    return !!dineIn && !selectedDineInTable?.reservation_table_id && !!this.state.currentStore()?.dineinGpsCheck;
  }

  /**
   * Why the customer cannot be served at a table within this many metres; undefined when nothing stands against it. It
   * is meant that CHECKOUT and the choice of a table ask for 100 m, RE-LOCATE and a table in use for 300 m.
   */
  async problem(radius = 300): Promise<string | undefined> {
    const { mapCenterStoreLat, mapCenterStoreLng } = this.state.currentStore() ?? {};
    const store = { lat: Number(mapCenterStoreLat), lng: Number(mapCenterStoreLng) };
    const { distance, error } = await this.distance.metresTo(store);
    if (distance === undefined) return error;
    return distance <= radius ? undefined : 'popups.no-location-dine-in-modal.you-are-out-of-store';
  }

  /** Says why not, and lets the customer measure again. */
  explain(problem: string, purpose: { completeOrder?: boolean; appComponentCheck?: boolean }, options?: PopupOptions) {
    const isOutside = problem === 'popups.no-location-dine-in-modal.you-are-out-of-store';
    const message = isOutside
      ? problem
      : 'popups.no-location-dine-in-modal.we-have-to-access-your-location-to-continue-for-dine-in';
    return this.dialogs.open(noLocationDineInPopup, { message, ...purpose }, options);
  }

  private reportResult(table: ReturnType<typeof chosenTable>, problem?: string) {
    const isSameTable = () => isEqual(table, this.state.now(chosenTable));
    if (problem) void this.explain(problem, { appComponentCheck: true }, { whenIdle: isSameTable });
    else this.state.dispatch(new SetNoLocationDineInModalOpen('closed'));
  }
}

function chosenTable(state: AppState) {
  const { dineIn, selectedDineInTable } = state.deliveryMethodAddress;
  const store = selectCurrentStore(state);
  // A customer who books a service is not there yet.
  if (!store || !dineIn || !selectedDineInTable || selectedDineInTable.reservation_table_id) return null;
  const { store_id, dineinGpsCheck } = store;
  return { store_id, dineinGpsCheck, table_id: selectedDineInTable.table_id };
}
