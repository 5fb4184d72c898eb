import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { delay, isEqual, pick } from 'es-toolkit';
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
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { injectToCatalog } from '../delivery-method/to-catalog';
import { notValidAddressPopup, selectStorePopup, selectStoreImagePopup } from '../popups';
import { StoreSwitch } from '../stores/store-switch';

/**
 * Why an address is checked: the customer has just chosen it, or is ordering to it; it is in use on the page that
 * opens, and its stores may have changed; or only the device remembers it. The customer has not asked for the last two,
 * so they neither wait for them nor hear that they have failed; and what is merely remembered is no reason to ask
 * anything.
 */
type Reason = 'chosen' | 'ordered' | 'in-use' | 'remembered';

/** One address on its way to being accepted. Every later choice and every sign-out ends it. */
interface Check {
  reason: Reason;
  /** Where the customer was when it began. */
  url: string;
  store_id: string | null;
  /** Whether it was accepted, for all who wait: of several checks the newest counts. */
  accepted: Promise<boolean>;
  resolve: (accepted: boolean | Promise<boolean>) => void;
  /** The popups in which it has the customer choose a store, or between the address and the cart. */
  popupIds?: string[];
}

/** What the server knows of an address: itself, and who delivers there. */
interface CheckedAddress {
  address: Address;
  validStores: ValidStore[];
  deliveryAreas?: DeliveryArea[];
}

/** For a save of the customer: the address among their own, where another window may have put it already. */
export const withAddress =
  (address: Address) =>
  ({ addresses }: Customer): Partial<Customer> => {
    const saved = Array.isArray(addresses) ? addresses : [];
    return saved.some(({ address_id }) => address_id === address.address_id) ? {} : { addresses: [...saved, address] };
  };

/** The section of the dictionaries that asks before an address costs the cart. */
const keyPrefix = 'delivery-method-address';

/**
 * Decides what an address means for the order: the server says which stores deliver there, and the address is accepted,
 * a store is chosen, or the customer sees why it can't be.
 */
@Injectable({ providedIn: 'root' })
export class AddressService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly data = inject(DataStorageService);
  private readonly deliveryMethod = inject(DeliveryMethod);
  private readonly stores = inject(StoreSwitch);
  private readonly analytics = inject(AnalyticsService);
  private readonly record = inject(CustomerRecord);
  private readonly channel = inject(Channel);
  private readonly router = inject(Router);
  private readonly toCatalog = injectToCatalog();
  /** The one that is under way. */
  private currentCheck?: Check;

  constructor() {
    merge(this.deliveryMethod.chosen, this.state.each(SetCurrentStoreId), this.state.each(ClearUser)).subscribe(() => {
      // The remembered address may still do at another store, until something takes its place.
      const isStillNeeded = this.currentCheck?.reason === 'remembered' && this.now().checkSelectedAddress;
      if (!isStillNeeded) this.endCheck();
    });
  }

  /** What the device remembers is checked once the server can be reached, and it is known who is there. */
  startListening() {
    const changes = this.state.watch(({ auth, currentStore, deliveryMethodAddress }) => [
      deliveryMethodAddress.checkSelectedAddress,
      auth.user?.customer_id,
      currentStore.currentStoreId,
    ]);
    merge(changes, this.channel.alive).subscribe(() => {
      const { checkSelectedAddress } = this.now();
      if (checkSelectedAddress && !this.currentCheck)
        void this.check(checkSelectedAddress, this.startCheck('remembered'));
    });
  }

  /** Takes the address that the customer has chosen. False when no store delivers there, or none that they want. */
  selectAddress(address: Address): Promise<boolean> {
    return this.check(address, this.startCheck('chosen'));
  }

  /**
   * Takes an address that is new to the customer. It joins their own first, by this change of their record; answers
   * whether it has. Where their record is late, the change waits for it, and the address is taken at once.
   */
  async selectNewAddress(address: Address, change = withAddress(address)): Promise<boolean> {
    const check = this.startCheck('chosen');
    const visitor = await this.state.visitorReady();
    const saved = visitor === 'guest' || this.record.save(change);
    const isSaved = visitor === 'no-record' || (await saved);
    if (isSaved) void this.check(address, check);
    else if (this.isCurrent(check)) this.endCheck();
    return isSaved;
  }

  /**
   * Has the server look at the address in use once more. True when the order may go on as far as the address is
   * concerned; if not, a customer who is ordering has been told or asked.
   */
  async recheck({ ordering = false } = {}): Promise<boolean> {
    const { selectedAddress, checkSelectedAddress } = this.now();
    const store_id = this.currentStoreId();
    // What the customer is just choosing is as fresh as can be.
    const selection = this.choosing();
    const address = selectedAddress ?? checkSelectedAddress;
    if (!selection && !address) return true;
    const accepted = await (selection ?? this.check(address!, this.startCheck(ordering ? 'ordered' : 'in-use')));
    return accepted && store_id === this.currentStoreId();
  }

  /** Whether what the customer is just choosing is accepted in the end; undefined when nothing is being chosen. */
  choosing(): Promise<boolean> | undefined {
    return this.currentCheck?.reason === 'chosen' ? this.currentCheck.accepted : undefined;
  }

  clearDeliveryMethod() {
    this.deliveryMethod.clear();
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
      // After an error, too, those who wait for the check get an answer.
      .finally(() => this.isCurrent(check) && this.endCheck());
    return check.accepted;
  }

  /** Ends what is under way, and what it was just asking. */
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
    const checked = await (this.state.group()?.checkAddressesDisabled
      ? this.acceptEverywhere(address)
      : this.fetchCheck(address, check));
    if (!checked || !this.isCurrent(check)) return false;
    // The store that is open by now may not deliver at all.
    if (check.reason === 'remembered' && !this.now().checkSelectedAddress) return false;
    return this.applyResult(checked, check);
  }

  private async applyResult({ address, validStores, deliveryAreas }: CheckedAddress, check: Check): Promise<boolean> {
    const { reason } = check;
    const currentStoreId = this.currentStoreId();
    const isServedHere = validStores.some(({ store_id }) => store_id === currentStoreId);
    const hasSeveralStores = validStores.length > 1;
    if (!validStores.length) {
      this.forgetMethod();
      if (reason !== 'remembered') void this.dialogs.open(notValidAddressPopup, { notValidAddress: address });
      return false;
    }
    if (reason === 'remembered' && !isServedHere) {
      this.deliveryMethod.clearState();
      // A customer who has gone to another store meanwhile saw the address there.
      if (currentStoreId !== check.store_id) void this.dialogs.toast('ui.lost-address', { duration: 6000 });
      return false;
    }
    const mustChooseStore = hasSeveralStores && (reason === 'chosen' || !isServedHere);
    check.popupIds = mustChooseStore ? [keyPrefix, selectStorePopup.id, selectStoreImagePopup.id] : [keyPrefix];
    const store_id = mustChooseStore
      ? await this.stores.choose({ showValidStores: true, validStores })
      : isServedHere
        ? currentStoreId
        : validStores[0].store_id;
    if (!this.isCurrent(check)) return false;
    if (store_id === null) {
      // The customer is choosing a store for another way to order: that question is not for this check to close.
      check.popupIds = [];
      return false;
    }
    if (!store_id) {
      this.forgetMethod();
      return false;
    }
    const chooseWithIt = () => {
      this.endCheck(true);
      // Another window may have chosen another way since: a look at what is in use is no choice.
      const isChoice = reason === 'chosen' || store_id !== currentStoreId;
      if (isChoice) this.deliveryMethod.chooseDelivery(address, validStores, deliveryAreas);
      else this.deliveryMethod.renewDelivery(address, validStores, deliveryAreas);
    };
    // A customer who turns down a change of store keeps what they had.
    if (
      !(await this.stores.change(store_id, { texts: keyPrefix, chooseWithIt, isWanted: () => this.isCurrent(check) }))
    )
      return false;
    this.analytics.report('delivery_method', { address });
    // Back leads to the page before, unless another store is open since.
    if (reason === 'chosen' && check.url === this.router.url)
      this.toCatalog({ replaceUrl: hasSeveralStores || store_id !== currentStoreId });
    return true;
  }

  private async fetchCheck(address: Address, check: Check): Promise<CheckedAddress | undefined> {
    const { address_id, userLat, userLng } = address;
    const savedBefore = this.savedAddress(address);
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

    // What the customer has saved meanwhile is newer than this answer; only distances can't come from them.
    const isChangedSince = !isEqual(this.savedAddress(address), savedBefore);
    updateCustomer(result.updated_customer);
    const { updated_address, validStores = [], deliveryAreas } = result;
    const updated: Address = updated_address?.address_id === address_id ? { ...updated_address } : {};
    const changes = isChangedSince ? pick(updated, ['distance_by_store_id', 'radius_distance_by_store_id']) : updated;
    return { address: { ...(this.savedAddress(address) ?? address), ...changes }, validStores, deliveryAreas };
  }

  /** Where addresses aren't checked, every store that delivers does so everywhere. */
  private async acceptEverywhere(address: Address): Promise<CheckedAddress> {
    // As long as asking a server would take: the customer sees that their address is being looked at.
    await delay(800);
    const stores = this.state.now(state => state.stores.stores) ?? [];
    return { address, validStores: stores.filter(store => !store.disableOrderDelivery) };
  }

  /** In some groups companies have their addresses. Who acts for none in particular may use them all. */
  private belongsToCompany(address: Address) {
    if (!this.state.group()?.vatBasedCustomerAddressesActive) return true;
    const company = this.state.now(state => state.auth.migration_customer_id);
    const saved = this.savedAddress(address);
    return !!saved && (!company || isSameCompany(saved.migration_customer_id, company));
  }

  /** A guest's choice of method stays: they may sign in and have an address there. */
  private rejectForCompany({ reason }: Check) {
    if (this.state.user()) this.deliveryMethod.clear();
    if (reason !== 'remembered') void this.dialogs.toast('delivery-method-address.you-must-select-an-address');
    return false;
  }

  private savedAddress({ address_id }: Address) {
    return this.state.user()?.addresses?.find(address => address.address_id === address_id);
  }

  private forgetMethod() {
    this.deliveryMethod.clear();
    this.deliveryMethod.forget();
  }

  private currentStoreId() {
    return this.state.now(state => state.currentStore.currentStoreId);
  }

  private now() {
    return this.state.now(state => state.deliveryMethodAddress);
  }
}
