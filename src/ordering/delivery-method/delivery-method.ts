import { Injectable, inject } from '@angular/core';
import { Action } from '@ngrx/store';
import { pick } from 'es-toolkit';
import { Subject } from 'rxjs';
import { LocalStorage, SavedDeliveryMethod } from '../../core/data/local-storage';
import type { Address, DeliveryArea } from '../../core/records/address';
import type { DineInTable, ValidStore } from '../../core/records/delivery';
import type { Store } from '../../core/records/store';
import * as slice from '../../core/store/delivery';
import type { AppState } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { restoredMethod, emptyMethod } from './restored-method';

type Method = AppState['deliveryMethodAddress'];

const setters = {
  selectedAddress: slice.SetSelectedAddress,
  checkSelectedAddress: slice.SetCheckSelectedAddress,
  validStores: slice.SetValidStores,
  validDeliveryAreas: slice.SetValidDeliveryAreas,
  selectedDineInTable: slice.SetSelectedDineInTableDate,
  dineInOrderStartTimestamp: slice.SetDineInOrderStartTimestamp,
  carTakeAwayPlateNumber: slice.SetCarTakeawayPlateNumber,
  carTakeAwayComments: slice.SetCarTakeawayComments,
  orderPickup: slice.SetOrderPickup,
  dineIn: slice.SetDineIn,
  selectedPreorderDate: slice.SetSelectedPreorderDate,
};

type Field = keyof typeof setters;
type Change = Partial<Pick<Method, Field>>;

const savedFields: (keyof SavedDeliveryMethod)[] = [
  'orderPickup',
  'dineIn',
  'selectedAddress',
  'selectedDineInTable',
  'dineInOrderStartTimestamp',
  'selectedPreorderDate',
  'carTakeAwayPlateNumber',
  'carTakeAwayComments',
];

const deliveryFields = (
  selectedAddress: Address,
  validStores: ValidStore[],
  validDeliveryAreas: DeliveryArea[] = [],
) => ({
  orderPickup: false,
  dineIn: false,
  selectedAddress,
  validStores,
  validDeliveryAreas,
});

/** The only writer of how the customer gets the order: in the state, and in the copy that the device keeps. */
@Injectable({ providedIn: 'root' })
export class DeliveryMethod {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  private readonly analytics = inject(AnalyticsService);
  /** A method was chosen, be it the same again, or given up. */
  readonly chosen = new Subject<void>();
  /** The method in use is the only one that a store offers. */
  private isAutoSelected = false;

  /** Delivery to an address that the server has checked, by one of these stores and in one of these areas. */
  chooseDelivery(...delivery: [Address, ValidStore[], DeliveryArea[]?]) {
    this.choose(deliveryFields(...delivery));
  }

  /** The server has looked at the address in use once more. */
  renewDelivery(...delivery: [Address, ValidStore[], DeliveryArea[]?]) {
    this.replaceState(deliveryFields(...delivery));
  }

  /** Take-away at a store that offers nothing else, and only there. */
  useTakeaway() {
    this.replaceState({ orderPickup: true, dineIn: false });
    this.isAutoSelected = true;
  }

  /** Take-away; with a plate number it is brought to the car. */
  chooseTakeaway({ plate, comments }: { plate?: string | null; comments?: string | null } = {}) {
    this.analytics.report('takeaway_method');
    this.choose({
      orderPickup: true,
      dineIn: false,
      carTakeAwayPlateNumber: plate || null,
      carTakeAwayComments: (plate && comments) || null,
    });
  }

  chooseDineIn(table: DineInTable) {
    this.choose({ orderPickup: false, dineIn: true, selectedDineInTable: table, selectedPreorderDate: null });
  }

  /** Changes what goes with the chosen method: the preorder slot, the car, the start of a dine-in order. */
  change(change: SavedDeliveryMethod) {
    this.setState(change);
    const mustSave =
      this.localStorage.read('deliveryMethodAddress') || Object.values(change).some(value => value !== null);
    if (mustSave) this.save(change);
  }

  /** The chosen slot is not to be had any more, nor are the days that it was chosen from. */
  dropPreorder() {
    this.state.dispatch(new slice.SetPreorderResponse(null));
    this.change({ selectedPreorderDate: null });
  }

  /** No method is chosen any more; a preorder slot stays. */
  clear() {
    this.setState(emptyMethod);
    if (this.localStorage.read('deliveryMethodAddress')) this.save(emptyMethod);
    this.chosen.next();
  }

  /** Former versions did not note where a saved table stands: at the store that the device knew then. */
  addMissingStore(store_id: string) {
    const { selectedDineInTable: table } = this.localStorage.read('deliveryMethodAddress') ?? {};
    if (table && !table.store_id) this.save({ selectedDineInTable: { ...table, store_id } });
  }

  /** Takes up the saved choice again, as far as this store offers it. Answers what was in use and is so no more. */
  restore(store: Store): 'address' | 'table' | undefined {
    const before = this.now();
    // Where the device can keep nothing, only the state knows the choice.
    const savedChoice =
      this.localStorage.read('deliveryMethodAddress') ?? (this.isAutoSelected ? { ...before, ...emptyMethod } : before);
    const { method, saved } = restoredMethod(savedChoice, store, before);
    this.setState(method);
    if (saved) this.localStorage.write('deliveryMethodAddress', saved);
    if (before.selectedDineInTable && !method.selectedDineInTable) return 'table';
    return before.selectedAddress && !method.selectedAddress && !method.checkSelectedAddress ? 'address' : undefined;
  }

  /** This store does not offer the choice, which stays saved for the one that does. */
  clearState() {
    this.setState(emptyMethod);
  }

  /** The device forgets the choice; the state keeps it. */
  forget() {
    this.localStorage.remove('deliveryMethodAddress');
  }

  private choose(change: Change) {
    this.replaceState(change);
    this.save({ ...emptyMethod, ...change });
    this.chosen.next();
  }

  /** Without a choice of the customer's: what they have chosen, here or in another window, stays saved. */
  private replaceState(change: Change) {
    this.isAutoSelected = false;
    this.setState({ ...emptyMethod, ...change });
  }

  private setState(change: Change) {
    const fields = Object.keys(change) as Field[];
    this.state.dispatch(...fields.map(field => new (setters[field] as new (value: unknown) => Action)(change[field])));
  }

  private save(change: Change) {
    const before = this.localStorage.read('deliveryMethodAddress') ?? pick(this.now(), ['orderPickup', 'dineIn']);
    this.localStorage.write('deliveryMethodAddress', { ...before, ...pick(change, savedFields) });
  }

  private now() {
    return this.state.now(state => state.deliveryMethodAddress);
  }
}
