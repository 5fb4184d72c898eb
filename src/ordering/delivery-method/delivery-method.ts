import { Injectable, inject } from '@angular/core';
import { Action } from '@ngrx/store';
import { pick } from 'es-toolkit';
import { Subject } from 'rxjs';
import { LocalStorage, SavedDeliveryMethod } from '../../core/data/local-storage';
import type { Address, DeliveryArea } from '../../core/records/address';
import type { DineInTable, ValidStore } from '../../core/records/delivery';
import type { Store } from '../../core/records/store';
import * as deliveryActions from '../../core/store/delivery';
import type { AppState } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { applySavedMethod, emptyMethod } from './apply-saved-method';

type DeliveryMethodState = AppState['deliveryMethodAddress'];

const setActions = {
  selectedAddress: deliveryActions.SetSelectedAddress,
  checkSelectedAddress: deliveryActions.SetCheckSelectedAddress,
  validStores: deliveryActions.SetValidStores,
  validDeliveryAreas: deliveryActions.SetValidDeliveryAreas,
  selectedDineInTable: deliveryActions.SetSelectedDineInTableDate,
  dineInOrderStartTimestamp: deliveryActions.SetDineInOrderStartTimestamp,
  carTakeAwayPlateNumber: deliveryActions.SetCarTakeawayPlateNumber,
  carTakeAwayComments: deliveryActions.SetCarTakeawayComments,
  orderPickup: deliveryActions.SetOrderPickup,
  dineIn: deliveryActions.SetDineIn,
  selectedPreorderDate: deliveryActions.SetSelectedPreorderDate,
};

type Field = keyof typeof setActions;
type MethodChange = Partial<Pick<DeliveryMethodState, Field>>;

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

/**
 * Sets the order type with its address, table, car and preorder slot, in the state and in localStorage. No other code
 * changes them.
 */
@Injectable({ providedIn: 'root' })
export class DeliveryMethod {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  private readonly analytics = inject(AnalyticsService);
  /** Emits when the customer chooses an order type, even the same again, or when it is cleared. */
  readonly chosen = new Subject<void>();
  /** True if take-away was selected automatically, as the only order type of the store. */
  private isAutoSelected = false;

  /** Selects delivery to a checked address, with the stores and areas that serve it. */
  chooseDelivery(...delivery: [Address, ValidStore[], DeliveryArea[]?]) {
    this.choose(deliveryFields(...delivery));
  }

  /** Updates the selected address after it was checked again, without saving it as a new choice. */
  updateDelivery(...delivery: [Address, ValidStore[], DeliveryArea[]?]) {
    this.replaceState(deliveryFields(...delivery));
  }

  /**
   * Selects take-away automatically at a store that offers nothing else. Not saved, so it doesn't apply to other
   * stores.
   */
  autoSelectTakeaway() {
    this.replaceState({ orderPickup: true, dineIn: false });
    this.isAutoSelected = true;
  }

  /** Selects take-away; with a plate number, the order is brought to the car. */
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

  /** Changes details of the chosen order type: preorder slot, car, or start time of a dine-in order. */
  change(change: SavedDeliveryMethod) {
    this.setState(change);
    const mustSave =
      this.localStorage.read('deliveryMethodAddress') || Object.values(change).some(value => value !== null);
    if (mustSave) this.save(change);
  }

  /** Removes the preorder slot and the loaded preorder days. */
  dropPreorder() {
    this.state.dispatch(new deliveryActions.SetPreorderResponse(null));
    this.change({ selectedPreorderDate: null });
  }

  /** Clears the order type with all details except the preorder slot. */
  clear() {
    this.setState(emptyMethod);
    if (this.localStorage.read('deliveryMethodAddress')) this.save(emptyMethod);
    this.chosen.next();
  }

  /**
   * Assigns a saved table without `store_id` to the store that was last used on this device. Older versions of the app
   * saved tables without it.
   */
  addStoreToSavedTable(store_id: string) {
    const { selectedDineInTable: table } = this.localStorage.read('deliveryMethodAddress') ?? {};
    if (table && !table.store_id) this.save({ selectedDineInTable: { ...table, store_id } });
  }

  /**
   * Restores the saved choice as far as the store offers it. Returns "address" or "table" if the address or table in
   * use isn't valid at this store.
   */
  restore(store: Store): 'address' | 'table' | undefined {
    const formerChoice = this.currentChoice();
    // If nothing is saved, keeps the order type in the state, except a take-away that was selected automatically.
    const savedChoice =
      this.localStorage.read('deliveryMethodAddress') ??
      (this.isAutoSelected ? { ...formerChoice, ...emptyMethod } : formerChoice);
    const { method, newSavedChoice } = applySavedMethod(savedChoice, store, formerChoice);
    this.setState(method);
    if (newSavedChoice) this.localStorage.write('deliveryMethodAddress', newSavedChoice);
    if (formerChoice.selectedDineInTable && !method.selectedDineInTable) return 'table';
    return formerChoice.selectedAddress && !method.selectedAddress && !method.checkSelectedAddress
      ? 'address'
      : undefined;
  }

  /** Clears the choice in the state only. It stays saved for stores that offer it. */
  clearState() {
    this.setState(emptyMethod);
  }

  /** Removes the choice from localStorage, but not from the state. */
  forget() {
    this.localStorage.remove('deliveryMethodAddress');
  }

  private choose(change: MethodChange) {
    this.replaceState(change);
    this.save({ ...emptyMethod, ...change });
    this.chosen.next();
  }

  /** Replaces the choice in the state, but not the saved choice, which may come from another window. */
  private replaceState(change: MethodChange) {
    this.isAutoSelected = false;
    this.setState({ ...emptyMethod, ...change });
  }

  private setState(change: MethodChange) {
    const fields = Object.keys(change) as Field[];
    this.state.dispatch(
      ...fields.map(field => new (setActions[field] as new (value: unknown) => Action)(change[field])),
    );
  }

  private save(change: MethodChange) {
    const formerChoice =
      this.localStorage.read('deliveryMethodAddress') ?? pick(this.currentChoice(), ['orderPickup', 'dineIn']);
    this.localStorage.write('deliveryMethodAddress', { ...formerChoice, ...pick(change, savedFields) });
  }

  private currentChoice() {
    return this.state.now(state => state.deliveryMethodAddress);
  }
}
