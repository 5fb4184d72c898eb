import { Injectable, inject } from '@angular/core';
import { delay, isEqual, pick } from 'es-toolkit';
import { filter, firstValueFrom, merge } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import type { Address, DeliveryArea } from '../../core/records/address';
import type { ValidStore } from '../../core/records/delivery';
import { isSameCompany } from '../../core/same-company';
import { SetSelectedAddressLoading } from '../../core/store/delivery';
import { selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../realtime/analytics';
import { Channel } from '../../realtime/channel';
import { CustomerRecord } from '../../realtime/customer-record';
import { injectAsk } from '../../ui/ask';
import { injectDialogs } from '../../ui/dialogs';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { injectToCatalog } from '../delivery-method/to-catalog';
import { notValidAddress, selectStore, selectStoreImage } from '../popups';
import { StoreSwitch } from '../stores/store-switch';

/**
 * Why an address is checked: the customer has just chosen it; it is in use, and its stores may have changed; or only
 * the device remembers it, which is no reason to ask or tell anybody anything.
 */
type Reason = 'chosen' | 'in-use' | 'remembered';

interface Check {
  reason: Reason;
  /** Who the customer was when it began, and how they wanted the order. */
  begun: ReturnType<AddressService['situation']>;
  /** The current store then. */
  store_id: string | null;
  done?: boolean;
  accepted: Promise<boolean>;
}

/** What the server knows of an address: itself, and who delivers there. */
interface Known {
  address: Address;
  validStores: ValidStore[];
  deliveryAreas?: DeliveryArea[];
}

/**
 * Decides what an address means for the order: the server says which stores deliver there, and the address is accepted,
 * a store is chosen, or the customer sees why it can't be. Of several questions the newest counts, for all who asked.
 */
@Injectable({ providedIn: 'root' })
export class AddressService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly askServer = injectAsk();
  private readonly data = inject(DataStorageService);
  private readonly method = inject(DeliveryMethod);
  private readonly stores = inject(StoreSwitch);
  private readonly analytics = inject(AnalyticsService);
  private readonly record = inject(CustomerRecord);
  private readonly channel = inject(Channel);
  private readonly toCatalog = injectToCatalog();
  private newest?: Check;

  /** What the device remembers waits until the server is heard, and knows the customer. */
  checkToSelectAddressSubs() {
    const waiting = this.state.watch(({ auth, deliveryMethodAddress }) => [
      deliveryMethodAddress.checkSelectedAddress,
      auth.user?.customer_id,
    ]);
    merge(waiting, this.channel.alive).subscribe(() => {
      const { checkSelectedAddress } = this.now();
      if (checkSelectedAddress && !this.isBusy()) void this.check(checkSelectedAddress, 'remembered');
    });
  }

  /** Takes the address that the customer has chosen. False when no store delivers there, or none that they want. */
  selectAddress(address: Address): Promise<boolean> {
    return this.check(address, 'chosen');
  }

  /**
   * Has the server look at the address in use once more. True when the order may go on as far as the address is
   * concerned; if not, the customer has been told or asked.
   */
  async recheck(): Promise<boolean> {
    const { selectedAddress, checkSelectedAddress } = this.now();
    const store_id = this.currentStoreId();
    // What the customer is just choosing is as fresh as can be.
    const choosing = this.choosing();
    const address = selectedAddress ?? checkSelectedAddress;
    if (!choosing && !address) return true;
    const accepted = await (choosing ?? this.check(address!, 'in-use'));
    return accepted && store_id === this.currentStoreId();
  }

  /** Whether what the customer is just choosing is accepted in the end; undefined when nothing is being chosen. */
  choosing(): Promise<boolean> | undefined {
    return this.newest?.reason === 'chosen' && this.isBusy() ? this.newest.accepted : undefined;
  }

  deselectAddress() {
    this.newest = undefined;
    this.method.clear();
    this.state.dispatch(new SetSelectedAddressLoading(false));
  }

  closeAddressModals() {
    [notValidAddress, selectStore, selectStoreImage].forEach(({ kind }) => this.dialogs.close(kind));
  }

  private check(address: Address, reason: Reason): Promise<boolean> {
    const [begun, store_id] = [this.situation(), this.currentStoreId()];
    const check: Check = { reason, begun, store_id, accepted: Promise.resolve(false) };
    this.newest = check;
    check.accepted = this.decide(address, check).then(accepted => {
      if (this.newest !== check) return this.newest?.accepted ?? false;
      check.done = true;
      this.state.dispatch(new SetSelectedAddressLoading(false));
      return accepted;
    });
    return check.accepted;
  }

  private async decide(address: Address, check: Check): Promise<boolean> {
    await firstValueFrom(this.state.watch(selectVisitor).pipe(filter(visitor => visitor !== 'unknown')));
    if (!this.belongsToCompany(address)) return this.refuse(check);
    this.state.dispatch(new SetSelectedAddressLoading(true));
    const known = await (this.state.group()?.checkAddressesDisabled
      ? this.everyStore(address)
      : this.ask(address, check));
    return !!known && this.isWanted(check) && this.settle(known, check);
  }

  /** Meanwhile the customer may have chosen otherwise, or signed out. Who was a guest may have signed in. */
  private isWanted(check: Check) {
    const [now, { customer_id }] = [this.situation(), check.begun];
    return this.newest === check && isEqual(customer_id ? now : { ...now, customer_id }, check.begun);
  }

  private async settle({ address, validStores, deliveryAreas }: Known, check: Check): Promise<boolean> {
    const { reason } = check;
    const current = this.currentStoreId();
    const servedHere = validStores.some(({ store_id }) => store_id === current);
    const several = validStores.length > 1;
    if (!validStores.length) {
      this.drop();
      if (reason !== 'remembered') void this.dialogs.open(notValidAddress, { notValidAddress: address });
      return false;
    }
    if (reason === 'remembered' && !servedHere) {
      this.method.setAside();
      // Whoever has gone to another store meanwhile saw the address there.
      if (current !== check.store_id) void this.dialogs.toast('ui.lost-address', { duration: 6000 });
      return false;
    }
    const asks = several && (reason === 'chosen' || !servedHere);
    const store_id = asks
      ? await this.stores.choose({ showValidStores: true, validStores })
      : servedHere
        ? current
        : validStores[0].store_id;
    if (store_id === null || !this.isWanted(check)) return false;
    if (!store_id) {
      this.drop();
      return false;
    }
    const chooseWithIt = () => this.method.chooseDelivery(address, validStores, deliveryAreas);
    // Whoever turns down a change of store keeps what they had.
    if (!(await this.stores.change(store_id, { texts: 'delivery-method-address', chooseWithIt }))) return false;
    this.analytics.vlAnalyticsMessage('delivery_method', { address });
    // Back leads to the page before, unless another store is open since.
    if (reason === 'chosen') this.toCatalog({ replaceUrl: several || store_id !== current });
    return true;
  }

  private async ask(address: Address, { reason }: Check): Promise<Known | undefined> {
    const { address_id, userLat, userLng } = address;
    const before = this.ownAddress(address);
    const takeRecord = this.record.expect();
    const reply = this.data.checkFormattedAddress({
      group: this.state.group()?.group ?? '',
      userLat,
      userLng,
      languageCode: this.state.language(),
      customer_id: this.state.user()?.customer_id ?? null,
      address_id,
    });
    const answer = await (reason === 'remembered' ? reply.catch(() => undefined) : this.askServer(reply));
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

  /** A guest may yet sign in. */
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

  private isBusy() {
    return !!this.newest && !this.newest.done;
  }

  private situation() {
    return { ...pick(this.now(), ['orderPickup', 'dineIn']), customer_id: this.state.user()?.customer_id };
  }

  private currentStoreId() {
    return this.state.now(state => state.currentStore.currentStoreId);
  }

  private now() {
    return this.state.now(state => state.deliveryMethodAddress);
  }
}
