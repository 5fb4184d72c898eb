import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { delay, isEqual, pick, pickBy } from 'es-toolkit';
import { merge } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import type { Address, DeliveryArea } from '../../core/records/address';
import type { Customer } from '../../core/records/customer';
import type { ValidStore } from '../../core/records/delivery';
import { isSameCompany } from '../../core/same-company';
import { SetCurrentStoreId } from '../../core/store/app';
import { ClearUser } from '../../core/store/auth';
import { SetSelectedAddressLoading } from '../../core/store/delivery';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { Channel } from '../../customer/channel/channel';
import { CustomerRecord } from '../../customer/record/customer-record';
import { injectDialogs } from '../../ui/dialogs';
import { injectWithErrorAlert } from '../../ui/with-error-alert';
import { injectContinueToCatalog } from '../delivery-method/continue-to-catalog';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { notValidAddressPopup, selectStorePopup, selectStoreImagePopup } from '../popups';
import { StoreSwitch } from '../stores/store-switch';

/** Reason for checking an address. */
type Reason =
  /** The customer has just chosen the address. */
  | 'chosen'
  /** The customer is sending an order to the address. */
  | 'ordered'
  /** A page opens, and the stores that serve the address may have changed. Failed requests are not reported. */
  | 'in-use'
  /** The address was restored from localStorage. The check shows no errors and opens no popups. */
  | 'remembered';

/** A running check of an address. Ends when the customer chooses another address, order type or store, or signs out. */
interface Check {
  reason: Reason;
  /** URL of the page on which the check began. */
  url: string;
  store_id: string | null;
  /**
   * Resolves with true if the address was accepted. If a newer check replaces this one, resolves with the newer result.
   */
  accepted: Promise<boolean>;
  resolve: (accepted: boolean | Promise<boolean>) => void;
  /** Ids of the popups opened by the check: to choose a store, or to confirm the loss of the cart. */
  popupIds?: string[];
}

/** An address with the stores and areas that deliver to it. */
interface CheckedAddress {
  address: Address;
  validStores: ValidStore[];
  deliveryAreas?: DeliveryArea[];
}

/** Returns a change for `CustomerRecord.save()` that adds the address, unless another window has already added it. */
export const withAddress =
  (address: Address) =>
  ({ addresses }: Customer): Partial<Customer> => {
    const savedAddresses = Array.isArray(addresses) ? addresses : [];
    return savedAddresses.some(({ address_id }) => address_id === address.address_id)
      ? {}
      : { addresses: [...savedAddresses, address] };
  };

/** Prefix of the translation keys for the question whether to empty the cart and change the store. */
const keyPrefix = 'delivery-method-address';

/**
 * Checks addresses: the server returns the stores that deliver there. Then accepts the address, lets the customer
 * choose a store, or shows why the address can't be used.
 */
@Injectable({ providedIn: 'root' })
export class AddressService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly data = inject(DataStorageService);
  private readonly deliveryMethod = inject(DeliveryMethod);
  private readonly storeSwitch = inject(StoreSwitch);
  private readonly analytics = inject(AnalyticsService);
  private readonly record = inject(CustomerRecord);
  private readonly channel = inject(Channel);
  private readonly router = inject(Router);
  private readonly continueToCatalog = injectContinueToCatalog();
  private currentCheck?: Check;

  constructor() {
    merge(this.deliveryMethod.chosen, this.state.each(SetCurrentStoreId), this.state.each(ClearUser)).subscribe(() => {
      // The check of a remembered address continues after a change of store: the new store may deliver there, too.
      const continues = this.currentCheck?.reason === 'remembered' && this.currentChoice().checkSelectedAddress;
      if (!continues) this.endCheck();
    });
  }

  /**
   * Checks the remembered address. If that fails, tries again once the server is reachable, or after a change of the
   * customer or store.
   */
  startListening() {
    const changes = this.state.watch(({ auth, currentStore, deliveryMethodAddress }) => [
      deliveryMethodAddress.checkSelectedAddress,
      auth.user?.customer_id,
      currentStore.currentStoreId,
    ]);
    merge(changes, this.channel.alive).subscribe(() => {
      const { checkSelectedAddress } = this.currentChoice();
      if (checkSelectedAddress && !this.currentCheck)
        void this.check(checkSelectedAddress, this.startCheck('remembered'));
    });
  }

  /**
   * Checks and selects an address chosen by the customer. Resolves with false if no store delivers there, if the
   * customer chooses none of several stores, or if they decline to give up their cart.
   */
  selectAddress(address: Address): Promise<boolean> {
    return this.check(address, this.startCheck('chosen'));
  }

  /**
   * Saves a new address for the customer, then selects it. `change` adds the address to the customer's record. Resolves
   * with false if saving failed. If the record hasn't loaded yet, selects the address immediately and saves it later.
   */
  async selectNewAddress(address: Address, change = withAddress(address)): Promise<boolean> {
    const check = this.startCheck('chosen');
    const visitor = await this.state.visitorReady();
    const saving = visitor === 'guest' || this.record.save(change);
    const canSelect = visitor === 'unidentified' || (await saving);
    if (canSelect) void this.check(address, check);
    else if (this.isCurrent(check)) this.endCheck();
    return canSelect;
  }

  /**
   * Checks the address in use again. Resolves with true if the current store still delivers there, or if the order
   * needs no address. With `ordering`, also shows an alert if the request fails.
   */
  async recheck({ ordering = false } = {}): Promise<boolean> {
    const { selectedAddress, checkSelectedAddress } = this.currentChoice();
    const store_id = this.currentStoreId();
    // If the customer has just chosen an address, waits for its check instead of starting another one.
    const runningCheck = this.runningSelection();
    const address = selectedAddress ?? checkSelectedAddress;
    if (!runningCheck && !address) return true;
    const accepted = await (runningCheck ?? this.check(address!, this.startCheck(ordering ? 'ordered' : 'in-use')));
    return accepted && store_id === this.currentStoreId();
  }

  /** Resolves with the result of checking a newly chosen address. Returns undefined if no such check is running. */
  runningSelection(): Promise<boolean> | undefined {
    return this.currentCheck?.reason === 'chosen' ? this.currentCheck.accepted : undefined;
  }

  closePopups() {
    [notValidAddressPopup, selectStorePopup, selectStoreImagePopup].forEach(({ id }) => this.dialogs.close(id));
  }

  private startCheck(reason: Reason): Check {
    let resolve!: Check['resolve'];
    const accepted = new Promise<boolean>(resolvePromise => (resolve = resolvePromise));
    const check = { reason, url: this.router.url, store_id: this.currentStoreId(), accepted, resolve };
    this.endCheck(accepted);
    this.currentCheck = check;
    return check;
  }

  private check(address: Address, check: Check): Promise<boolean> {
    void this.runCheck(address, check)
      .then(accepted => this.isCurrent(check) && this.endCheck(accepted))
      // If `runCheck()` has failed, the check is still current. Ends it, so that `accepted` resolves with false.
      .finally(() => this.isCurrent(check) && this.endCheck());
    return check.accepted;
  }

  /** Ends the current check and closes its popups. */
  private endCheck(accepted: boolean | Promise<boolean> = false) {
    const check = this.currentCheck;
    this.currentCheck = undefined;
    this.state.dispatch(new SetSelectedAddressLoading(false));
    check?.resolve(accepted);
    check?.popupIds?.forEach(id => this.dialogs.close(id));
  }

  private isCurrent(check: Check) {
    return this.currentCheck === check;
  }

  private async runCheck(address: Address, check: Check): Promise<boolean> {
    if (!this.isCurrent(check)) return false;
    if (check.reason === 'chosen') this.state.dispatch(new SetSelectedAddressLoading(true));
    await this.state.visitorReady();
    if (!this.isCurrent(check)) return false;
    if (!this.belongsToCompany(address)) return this.rejectForCompany(check);
    const checkedAddress = await (this.state.group()?.checkAddressesDisabled
      ? this.acceptEverywhere(address)
      : this.checkOnServer(address, check));
    if (!checkedAddress || !this.isCurrent(check)) return false;
    // During the check, the customer may have changed to a store without delivery, which needs no address.
    if (check.reason === 'remembered' && !this.currentChoice().checkSelectedAddress) return false;
    return this.applyResult(checkedAddress, check);
  }

  private async applyResult({ address, validStores, deliveryAreas }: CheckedAddress, check: Check): Promise<boolean> {
    const { reason } = check;
    const currentStoreId = this.currentStoreId();
    const isServedHere = validStores.some(({ store_id }) => store_id === currentStoreId);
    const hasSeveralStores = validStores.length > 1;
    if (!validStores.length) {
      this.forgetDeliveryMethod();
      if (reason !== 'remembered') void this.dialogs.open(notValidAddressPopup, { address });
      return false;
    }
    if (reason === 'remembered' && !isServedHere) {
      this.deliveryMethod.clearState();
      // If the customer has changed the store during the check, explains why the address disappears from the page.
      if (currentStoreId !== check.store_id) void this.dialogs.toast('ui.lost-address', { duration: 6000 });
      return false;
    }
    const mustChooseStore = hasSeveralStores && (reason === 'chosen' || !isServedHere);
    check.popupIds = mustChooseStore ? [keyPrefix, selectStorePopup.id, selectStoreImagePopup.id] : [keyPrefix];
    const store_id = mustChooseStore
      ? await this.storeSwitch.choose({ onlyValidStores: true, validStores })
      : isServedHere
        ? currentStoreId
        : validStores[0].store_id;
    if (!this.isCurrent(check)) return false;
    if (store_id === null) {
      // `null` means that the popup to choose a store is already open for another order type. It must stay open when
      // this check ends.
      check.popupIds = [];
      return false;
    }
    if (!store_id) {
      this.forgetDeliveryMethod();
      return false;
    }
    const afterChange = () => {
      this.endCheck(true);
      // Saves only new choices. After a recheck, saving could overwrite an order type chosen in another window.
      const isNewChoice = reason === 'chosen' || store_id !== currentStoreId;
      if (isNewChoice) this.deliveryMethod.chooseDelivery(address, validStores, deliveryAreas);
      else this.deliveryMethod.updateDelivery(address, validStores, deliveryAreas);
    };
    // The customer keeps the former address if they decline the change of store.
    if (
      !(await this.storeSwitch.change(store_id, {
        keyPrefix,
        afterChange,
        isWanted: () => this.isCurrent(check),
      }))
    )
      return false;
    this.analytics.report('delivery_method', { address });
    // Opens the catalog, unless the customer has left the page meanwhile. If they had to choose a store, or if the
    // store has changed, the catalog replaces the page in the browser history.
    if (reason === 'chosen' && check.url === this.router.url)
      this.continueToCatalog({ replaceUrl: hasSeveralStores || store_id !== currentStoreId });
    return true;
  }

  private async checkOnServer(address: Address, check: Check): Promise<CheckedAddress | undefined> {
    const { address_id, userLat, userLng } = address;
    const formerAddress = this.savedAddress(address);
    const updateCustomer = this.record.beginUpdate();
    const request = this.data.checkAddress({
      group: this.state.group()?.group ?? '',
      userLat,
      userLng,
      languageCode: this.state.language(),
      customer_id: this.state.user()?.customer_id ?? null,
      address_id,
    });
    await request.catch(() => undefined);
    if (!this.isCurrent(check)) return undefined;
    const isCustomerWaiting = check.reason === 'chosen' || check.reason === 'ordered';
    const result = await (isCustomerWaiting ? this.withErrorAlert(request) : request.catch(() => undefined));
    if (!result?.success) return undefined;

    // If the customer has edited the address during the request, the response contains the address as it was before.
    // In this case, uses only the distances from the response.
    const isChangedSince = !isEqual(this.savedAddress(address), formerAddress);
    updateCustomer(result.updated_customer);
    const { updated_address, validStores = [], deliveryAreas } = result;
    // Servers may send `null` for fields that they don't know, such as the position. The address keeps these fields.
    const knownFields: Address = pickBy({ ...updated_address }, value => value !== null);
    const serverAddress = knownFields.address_id === address_id ? knownFields : {};
    const changes = isChangedSince
      ? pick(serverAddress, ['distance_by_store_id', 'radius_distance_by_store_id'])
      : serverAddress;
    return { address: { ...(this.savedAddress(address) ?? address), ...changes }, validStores, deliveryAreas };
  }

  /** Accepts the address at all stores that deliver, for groups with `checkAddressesDisabled`. */
  private async acceptEverywhere(address: Address): Promise<CheckedAddress> {
    // Waits about as long as a request takes, so that the customer sees that the address is being checked.
    await delay(800);
    const stores = this.state.now(state => state.stores.stores) ?? [];
    return { address, validStores: stores.filter(store => !store.disableOrderDelivery) };
  }

  /**
   * Returns true if the selected company may order to the address. Only matters for groups with
   * `vatBasedCustomerAddressesActive`, where each address belongs to a company.
   */
  private belongsToCompany(address: Address) {
    if (!this.state.group()?.vatBasedCustomerAddressesActive) return true;
    const companyId = this.state.now(state => state.auth.migration_customer_id);
    const savedAddress = this.savedAddress(address);
    return !!savedAddress && (!companyId || isSameCompany(savedAddress.migration_customer_id, companyId));
  }

  /**
   * Rejects an address that doesn't belong to the selected company, and clears the order type. Guests keep their order
   * type, because the app knows the addresses of their company only after they have signed in.
   */
  private rejectForCompany({ reason }: Check) {
    if (this.state.user()) this.deliveryMethod.clear();
    if (reason !== 'remembered') void this.dialogs.toast('delivery-method-address.you-must-select-an-address');
    return false;
  }

  private savedAddress({ address_id }: Address) {
    return this.state.user()?.addresses?.find(address => address.address_id === address_id);
  }

  private forgetDeliveryMethod() {
    this.deliveryMethod.clear();
    this.deliveryMethod.forget();
  }

  private currentStoreId() {
    return this.state.now(state => state.currentStore.currentStoreId);
  }

  private currentChoice() {
    return this.state.now(state => state.deliveryMethodAddress);
  }
}
