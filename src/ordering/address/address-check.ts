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
  page: string;
  store_id: string | null;
  /** Whether it was accepted, for all who wait: of several checks the newest counts. */
  accepted: Promise<boolean>;
  conclude: (accepted: boolean | Promise<boolean>) => void;
  /** The popups in which it has the customer choose a store, or between the address and the cart. */
  questions?: string[];
}

/** What the server knows of an address: itself, and who delivers there. */
interface Known {
  address: Address;
  validStores: ValidStore[];
  deliveryAreas?: DeliveryArea[];
}

/** For a save of the customer: the address among their own, where another window may have put it already. */
export const withAddress =
  (address: Address) =>
  ({ addresses }: Customer): Partial<Customer> => {
    const own = Array.isArray(addresses) ? addresses : [];
    return own.some(({ address_id }) => address_id === address.address_id) ? {} : { addresses: [...own, address] };
  };

/** The section of the dictionaries that asks before an address costs the cart. */
const texts = 'delivery-method-address';

/**
 * Decides what an address means for the order: the server says which stores deliver there, and the address is accepted,
 * a store is chosen, or the customer sees why it can't be.
 */
@Injectable({ providedIn: 'root' })
export class AddressService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly askServer = injectWithErrorAlert();
  private readonly data = inject(DataStorageService);
  private readonly method = inject(DeliveryMethod);
  private readonly stores = inject(StoreSwitch);
  private readonly analytics = inject(AnalyticsService);
  private readonly record = inject(CustomerRecord);
  private readonly channel = inject(Channel);
  private readonly router = inject(Router);
  private readonly toCatalog = injectToCatalog();
  /** The one that is under way. */
  private current?: Check;

  constructor() {
    merge(this.method.chosen, this.state.each(SetCurrentStoreId), this.state.each(ClearUser)).subscribe(() => {
      // The remembered address may still do at another store, until something takes its place.
      const waits = this.current?.reason === 'remembered' && this.now().checkSelectedAddress;
      if (!waits) this.end();
    });
  }

  /** What the device remembers is checked once the server can be reached, and it is known who is there. */
  startListening() {
    const waiting = this.state.watch(({ auth, currentStore, deliveryMethodAddress }) => [
      deliveryMethodAddress.checkSelectedAddress,
      auth.user?.customer_id,
      currentStore.currentStoreId,
    ]);
    merge(waiting, this.channel.alive).subscribe(() => {
      const { checkSelectedAddress } = this.now();
      if (checkSelectedAddress && !this.current) void this.check(checkSelectedAddress, this.begin('remembered'));
    });
  }

  /** Takes the address that the customer has chosen. False when no store delivers there, or none that they want. */
  selectAddress(address: Address): Promise<boolean> {
    return this.check(address, this.begin('chosen'));
  }

  /**
   * Takes an address that is new to the customer. It joins their own first, by this change of their record; answers
   * whether it has. Where their record is late, the change waits for it, and the address is taken at once.
   */
  async selectNewAddress(address: Address, change = withAddress(address)): Promise<boolean> {
    const check = this.begin('chosen');
    const visitor = await this.state.visitorReady();
    const saved = visitor === 'guest' || this.record.save(change);
    const kept = visitor === 'no-record' || (await saved);
    if (kept) void this.check(address, check);
    else if (this.isWanted(check)) this.end();
    return kept;
  }

  /**
   * Has the server look at the address in use once more. True when the order may go on as far as the address is
   * concerned; if not, a customer who is ordering has been told or asked.
   */
  async recheck({ ordering = false } = {}): Promise<boolean> {
    const { selectedAddress, checkSelectedAddress } = this.now();
    const store_id = this.currentStoreId();
    // What the customer is just choosing is as fresh as can be.
    const choosing = this.choosing();
    const address = selectedAddress ?? checkSelectedAddress;
    if (!choosing && !address) return true;
    const accepted = await (choosing ?? this.check(address!, this.begin(ordering ? 'ordered' : 'in-use')));
    return accepted && store_id === this.currentStoreId();
  }

  /** Whether what the customer is just choosing is accepted in the end; undefined when nothing is being chosen. */
  choosing(): Promise<boolean> | undefined {
    return this.current?.reason === 'chosen' ? this.current.accepted : undefined;
  }

  clearDeliveryMethod() {
    this.method.clear();
  }

  closePopups() {
    [notValidAddressPopup, selectStorePopup, selectStoreImagePopup].forEach(({ id: kind }) => this.dialogs.close(kind));
  }

  private begin(reason: Reason): Check {
    let conclude!: Check['conclude'];
    const accepted = new Promise<boolean>(resolve => (conclude = resolve));
    const check = { reason, page: this.router.url, store_id: this.currentStoreId(), accepted, conclude };
    this.end(accepted);
    this.current = check;
    return check;
  }

  private check(address: Address, check: Check): Promise<boolean> {
    void this.decide(address, check)
      .then(accepted => this.isWanted(check) && this.end(accepted))
      // After an error, too, those who wait for the check get an answer.
      .finally(() => this.isWanted(check) && this.end());
    return check.accepted;
  }

  /** Ends what is under way, and what it was just asking. */
  private end(accepted: boolean | Promise<boolean> = false) {
    const check = this.current;
    this.current = undefined;
    this.state.dispatch(new SetSelectedAddressLoading(false));
    check?.conclude(accepted);
    check?.questions?.forEach(kind => this.dialogs.close(kind));
  }

  private isWanted(check: Check) {
    return this.current === check;
  }

  private async decide(address: Address, check: Check): Promise<boolean> {
    if (!this.isWanted(check)) return false;
    if (check.reason === 'chosen') this.state.dispatch(new SetSelectedAddressLoading(true));
    await this.state.visitorReady();
    if (!this.isWanted(check)) return false;
    if (!this.belongsToCompany(address)) return this.refuse(check);
    const known = await (this.state.group()?.checkAddressesDisabled
      ? this.everyStore(address)
      : this.ask(address, check));
    if (!known || !this.isWanted(check)) return false;
    // The store that is open by now may not deliver at all.
    if (check.reason === 'remembered' && !this.now().checkSelectedAddress) return false;
    return this.settle(known, check);
  }

  private async settle({ address, validStores, deliveryAreas }: Known, check: Check): Promise<boolean> {
    const { reason } = check;
    const current = this.currentStoreId();
    const servedHere = validStores.some(({ store_id }) => store_id === current);
    const several = validStores.length > 1;
    if (!validStores.length) {
      this.drop();
      if (reason !== 'remembered') void this.dialogs.open(notValidAddressPopup, { notValidAddress: address });
      return false;
    }
    if (reason === 'remembered' && !servedHere) {
      this.method.setAside();
      // A customer who has gone to another store meanwhile saw the address there.
      if (current !== check.store_id) void this.dialogs.toast('ui.lost-address', { duration: 6000 });
      return false;
    }
    const asks = several && (reason === 'chosen' || !servedHere);
    check.questions = asks ? [texts, selectStorePopup.id, selectStoreImagePopup.id] : [texts];
    const store_id = asks
      ? await this.stores.choose({ showValidStores: true, validStores })
      : servedHere
        ? current
        : validStores[0].store_id;
    if (!this.isWanted(check)) return false;
    if (store_id === null) {
      // The customer is choosing a store for another way to order: that question is not for this check to close.
      check.questions = [];
      return false;
    }
    if (!store_id) {
      this.drop();
      return false;
    }
    const chooseWithIt = () => {
      this.end(true);
      // Another window may have chosen another way since: a look at what is in use is no choice.
      const isChoice = reason === 'chosen' || store_id !== current;
      if (isChoice) this.method.chooseDelivery(address, validStores, deliveryAreas);
      else this.method.renewDelivery(address, validStores, deliveryAreas);
    };
    // A customer who turns down a change of store keeps what they had.
    if (!(await this.stores.change(store_id, { texts, chooseWithIt, isWanted: () => this.isWanted(check) })))
      return false;
    this.analytics.report('delivery_method', { address });
    // Back leads to the page before, unless another store is open since.
    if (reason === 'chosen' && check.page === this.router.url)
      this.toCatalog({ replaceUrl: several || store_id !== current });
    return true;
  }

  private async ask(address: Address, check: Check): Promise<Known | undefined> {
    const { address_id, userLat, userLng } = address;
    const before = this.ownAddress(address);
    const takeRecord = this.record.beginUpdate();
    const reply = this.data.checkAddress({
      group: this.state.group()?.group ?? '',
      userLat,
      userLng,
      languageCode: this.state.language(),
      customer_id: this.state.user()?.customer_id ?? null,
      address_id,
    });
    await reply.catch(() => undefined);
    if (!this.isWanted(check)) return undefined;
    const waitedFor = check.reason === 'chosen' || check.reason === 'ordered';
    const answer = await (waitedFor ? this.askServer(reply) : reply.catch(() => undefined));
    if (!answer?.success) return undefined;

    // What the customer has saved meanwhile is newer than this answer; only distances can't come from them.
    const overtaken = !isEqual(this.ownAddress(address), before);
    takeRecord(answer.updated_customer);
    const { updated_address, validStores = [], deliveryAreas } = answer;
    const news: Address = updated_address?.address_id === address_id ? { ...updated_address } : {};
    const facts = overtaken ? pick(news, ['distance_by_store_id', 'radius_distance_by_store_id']) : news;
    return { address: { ...(this.ownAddress(address) ?? address), ...facts }, validStores, deliveryAreas };
  }

  /** Where addresses aren't checked, every store that delivers does so everywhere. */
  private async everyStore(address: Address): Promise<Known> {
    // As long as asking a server would take: the customer sees that their address is being looked at.
    await delay(800);
    const stores = this.state.now(state => state.stores.stores) ?? [];
    return { address, validStores: stores.filter(store => !store.disableOrderDelivery) };
  }

  /** In some groups companies have their addresses. Who acts for none in particular may use them all. */
  private belongsToCompany(address: Address) {
    if (!this.state.group()?.vatBasedCustomerAddressesActive) return true;
    const company = this.state.now(state => state.auth.migration_customer_id);
    const own = this.ownAddress(address);
    return !!own && (!company || isSameCompany(own.migration_customer_id, company));
  }

  /** A guest's choice of method stays: they may sign in and have an address there. */
  private refuse({ reason }: Check) {
    if (this.state.user()) this.method.clear();
    if (reason !== 'remembered') void this.dialogs.toast('delivery-method-address.you-must-select-an-address');
    return false;
  }

  private ownAddress({ address_id }: Address) {
    return this.state.user()?.addresses?.find(address => address.address_id === address_id);
  }

  private drop() {
    this.method.clear();
    this.method.forget();
  }

  private currentStoreId() {
    return this.state.now(state => state.currentStore.currentStoreId);
  }

  private now() {
    return this.state.now(state => state.deliveryMethodAddress);
  }
}
