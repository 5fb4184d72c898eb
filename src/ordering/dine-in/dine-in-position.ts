import { Injectable, inject } from '@angular/core';
import { isEqual } from 'es-toolkit';
import { filter, switchMap } from 'rxjs';
import { SetNoLocationDineInModalOpen } from '../../core/store/delivery';
import type { AppState } from '../../core/store/root';
import { selectCurrentStore } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { type PopupOptions, injectDialogs } from '../../ui/dialogs';
import { storeLatLng } from '../address/areas';
import { CheckLocationDistanceService } from '../address/location-distance';
import { noLocationDineInPopup } from '../popups';

/** Checks that guests who order at a table are in the store. Only for stores with `dineinGpsCheck`. */
@Injectable({ providedIn: 'root' })
export class DineInPosition {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly distanceService = inject(CheckLocationDistanceService);

  startListening() {
    this.state
      .watch(state => (selectCurrentStore(state)?.dinein ? state.currentStore.currentStoreId : null))
      .pipe(filter(Boolean))
      .subscribe(() => this.state.dispatch(new SetNoLocationDineInModalOpen('loading')));
    this.state
      .watch(selectTableToCheck, { debounce: 500 })
      .pipe(
        switchMap(
          async table => table && { table, problem: table.dineinGpsCheck ? await this.findProblem() : undefined },
        ),
      )
      .subscribe(result => result && this.reportResult(result.table, result.problem));
  }

  /**
   * Returns true if the guest's position has to be checked before ordering. False for bookings, which are made before
   * the guest arrives.
   */
  isRequired(): boolean {
    const { dineIn, selectedDineInTable } = this.state.now(state => state.deliveryMethodAddress);
    return !!dineIn && !selectedDineInTable?.reservation_table_id && !!this.state.currentStore()?.dineinGpsCheck;
  }

  /**
   * Checks that the guest is within `radius` metres of the store. Resolves with the translation key of an error, or
   * with undefined if the guest is there. The choice of a table and the checkout pass a smaller radius than the
   * default.
   */
  async findProblem(radius = 300): Promise<string | undefined> {
    const latLng = storeLatLng(this.state.currentStore() ?? {});
    // Skips the check for stores without coordinates, since nobody could pass it.
    if (!latLng) return undefined;
    const { distance, error } = await this.distanceService.metresTo(latLng);
    if (distance === undefined) return error;
    return distance <= radius ? undefined : 'popups.no-location-dine-in-modal.you-are-out-of-store';
  }

  /** Opens a popup that explains the problem, with a button to locate the guest again. */
  showProblem(problem: string, purpose: { isCheckout?: boolean }, options?: PopupOptions) {
    const isOutside = problem === 'popups.no-location-dine-in-modal.you-are-out-of-store';
    const message = isOutside
      ? problem
      : 'popups.no-location-dine-in-modal.we-have-to-access-your-location-to-continue-for-dine-in';
    return this.dialogs.open(noLocationDineInPopup, { message, ...purpose }, options);
  }

  private reportResult(table: ReturnType<typeof selectTableToCheck>, problem?: string) {
    const isSameTable = () => isEqual(table, this.state.now(selectTableToCheck));
    if (problem) void this.showProblem(problem, {}, { whenIdle: isSameTable });
    else this.state.dispatch(new SetNoLocationDineInModalOpen('closed'));
  }
}

function selectTableToCheck(state: AppState) {
  const { dineIn, selectedDineInTable } = state.deliveryMethodAddress;
  const store = selectCurrentStore(state);
  // A booking (`reservation_table_id`) needs no check, because it is made before the guest arrives.
  if (!store || !dineIn || !selectedDineInTable || selectedDineInTable.reservation_table_id) return null;
  const { store_id, dineinGpsCheck } = store;
  return { store_id, dineinGpsCheck, table_id: selectedDineInTable.table_id };
}
