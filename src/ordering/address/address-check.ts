import { Injectable, inject } from '@angular/core';
import { delay, isEqual, pick } from 'es-toolkit';
import { filter, firstValueFrom } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import type { Address, DeliveryArea } from '../../core/records/address';
import type { AddressCheckResponse, ValidStore } from '../../core/records/delivery';
import { SetCurrentStoreId } from '../../core/store/app';
import { SetCheckAddressLoading, SetCheckAddressSuccess } from '../../core/store/checkout';
import * as slice from '../../core/store/delivery';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { injectToCatalog } from '../delivery-method/to-catalog';
import { notValidAddress, selectStore, selectStoreImage } from '../popups';
import { StoreSwitch } from '../stores/store-switch';
import { CustomerRecord } from '../../realtime/customer-record';
import { AnalyticsService } from '../../realtime/analytics';

const otherStore =
  'delivery-method-address.if-you-change-store-your-cart-products-will-be-deleted-do-you-want-to-continue';

/**
 * Decides what an address means for the order. Whoever has one writes it to `checkSelectedAddress`; the server says
 * which stores deliver there, and the address is accepted, a store is chosen, or the customer sees why it can't be.
 */
@Injectable({ providedIn: 'root' })
export class AddressService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly data = inject(DataStorageService);
  private readonly method = inject(DeliveryMethod);
  private readonly switch = inject(StoreSwitch);
  private readonly analytics = inject(AnalyticsService);
  private readonly record = inject(CustomerRecord);
  private readonly toCatalog = injectToCatalog();
  private running = false;
  /** The checkout waits for the outcome. */
  private awaited = false;

  checkToSelectAddressSubs() {
    this.state
      .watch(state => state.deliveryMethodAddress.checkSelectedAddress)
      .pipe(filter(Boolean))
      .subscribe(() => this.run());
    this.state
      .watch(state => state.manuallyTriggerFinalPriceCheckAddress.triggerCheckAddressTimestamp)
      .pipe(filter(Boolean))
      .subscribe(() => this.checkForCheckout());
  }

  /** The customer means this address: they are asked and told whatever it takes. */
  selectAddress(address: Address) {
    this.state.dispatch(
      new slice.SetOpenSelectStorePopupDelivery(true),
      new slice.SetOpenNotValidAddressModal(true),
      new slice.SetCheckSelectedAddress(address),
    );
  }

  deselectAddress() {
    this.method.clear();
    this.rest();
  }

  clearDeliveryMethod() {
    this.method.clear();
  }

  closeAddressModals() {
    [notValidAddress, selectStore, selectStoreImage].forEach(({ kind }) => this.dialogs.close(kind));
  }

  private now() {
    return this.state.now(state => state.deliveryMethodAddress);
  }

  private checkForCheckout() {
    const { selectedAddress, checkSelectedAddress } = this.now();
    if (!selectedAddress) return;
    this.awaited = true;
    this.state.dispatch(new SetCheckAddressSuccess(false), new SetCheckAddressLoading(true));
    if (!checkSelectedAddress) this.state.dispatch(new slice.SetCheckSelectedAddress(selectedAddress));
  }

  /** One address after the other; the newest that waits is always the next. */
  private async run() {
    if (this.running) return;
    this.running = true;
    for (let address = this.now().checkSelectedAddress; address; address = this.now().checkSelectedAddress) {
      const success = await this.check(address);
      if (isEqual(this.now().checkSelectedAddress, address))
        this.state.dispatch(new slice.SetCheckSelectedAddress(null));
      if (!this.now().checkSelectedAddress) this.rest(success);
    }
    this.running = false;
  }

  /** Tells whether the checkout may go on; without a serving store it will find that no method is chosen. */
  private async check(address: Address): Promise<boolean> {
    await this.loginSettled();
    const { vatBasedCustomerAddressesActive, checkAddressesDisabled } = this.state.group() ?? {};
    if (vatBasedCustomerAddressesActive && !this.belongsToCompany(address)) {
      if (this.state.user()) this.clearDeliveryMethod();
      return false;
    }
    const method = this.chosenMethod();
    this.state.dispatch(new slice.SetSelectedAddressLoading(true));
    const answer = await (checkAddressesDisabled ? this.everyStore() : this.ask(address));
    // Meanwhile the customer may have chosen otherwise.
    const wanted = isEqual(this.chosenMethod(), method) && isEqual(this.now().checkSelectedAddress, address);
    if (!answer || !wanted) return false;
    if (answer.validStores?.length) return this.takeServed(address, answer);
    const explain = this.now().openNotValidAddressModal;
    this.drop();
    if (explain) void this.dialogs.open(notValidAddress, { notValidAddress: address });
    return true;
  }

  private async takeServed(address: Address, answer: AddressCheckResponse): Promise<boolean> {
    const { validStores = [], deliveryAreas = [] } = answer;
    const before = this.now();
    const current = this.state.now(state => state.currentStore.currentStoreId);
    if (!current) return false;
    const several = validStores.length > 1;
    const choosing = several && before.openSelectStorePopupDelivery;
    const store_id = choosing
      ? await this.chooseStore(validStores, deliveryAreas)
      : several
        ? current
        : validStores[0].store_id;
    if (!store_id || !(await this.switch.confirm(store_id, otherStore))) {
      // Whoever turns down a change of store keeps what they had; whoever chooses none has no address any more.
      if (store_id && before.selectedAddress) this.serve(before.validStores, before.validDeliveryAreas);
      else this.drop();
      return false;
    }
    const moves = store_id !== current;
    if (moves) this.state.dispatch(new SetCurrentStoreId(store_id));
    this.serve(validStores, deliveryAreas);
    this.method.chooseDelivery(this.newestOf(address, answer));
    this.analytics.vlAnalyticsMessage('delivery_method', { address });
    // Back leads to the page before, unless another store is open since.
    this.toCatalog({ replaceUrl: several || moves });
    return true;
  }

  private async chooseStore(stores: ValidStore[], areas: DeliveryArea[]) {
    this.serve(stores, areas);
    const chosen = await this.switch.choose({ showValidStores: true });
    // One question an address: the new store has it checked again.
    this.state.dispatch(new slice.SetOpenNotValidAddressModal(false), new slice.SetOpenSelectStorePopupDelivery(false));
    return chosen;
  }

  private serve(stores: ValidStore[] | null, areas: DeliveryArea[] | null) {
    this.state.dispatch(new slice.SetValidStores(stores), new slice.SetValidDeliveryAreas(areas));
  }

  /** The server may know more of an address than whoever handed it over. */
  private newestOf(address: Address, { updated_address }: AddressCheckResponse): Address {
    const same = ({ address_id }: Address) => address_id === address.address_id;
    const own = this.state.user()?.addresses?.find(same) ?? address;
    return { ...own, ...(updated_address && same(updated_address) && updated_address) };
  }

  private async ask({ userLat, userLng, address_id }: Address): Promise<AddressCheckResponse | undefined> {
    const query = {
      group: this.state.group()?.group ?? '',
      userLat,
      userLng,
      languageCode: this.state.language(),
      customer_id: this.state.user()?.customer_id ?? null,
      address_id,
    };
    const takeRecord = this.record.expect();
    try {
      const answer = await this.data.checkFormattedAddress(query);
      const { updated_customer } = answer;
      takeRecord(updated_customer);
      if (answer.success) return answer;
      void this.dialogs.refusal(answer);
    } catch {
      void this.dialogs.unreachable();
    }
    return undefined;
  }

  /** Where addresses aren't checked, every store delivers everywhere. */
  private async everyStore(): Promise<AddressCheckResponse> {
    await delay(800);
    return { success: true, validStores: this.state.now(state => state.stores.stores) ?? [] };
  }

  private loginSettled() {
    const settled = this.state
      .watch(({ auth }) => auth.loginState)
      .pipe(filter(loginState => !!loginState && loginState !== 'login_loading'));
    return firstValueFrom(settled);
  }

  private belongsToCompany({ address_id }: Address) {
    const { user, migration_customer_id } = this.state.now(state => state.auth);
    return !!user?.addresses?.some(
      address => address.address_id === address_id && `${address.migration_customer_id}` === `${migration_customer_id}`,
    );
  }

  private chosenMethod() {
    return pick(this.now(), ['orderPickup', 'dineIn']);
  }

  private drop() {
    this.method.clear();
    this.method.forget();
  }

  /** Nothing is being checked any more. The checkout hears the outcome before it hears that. */
  private rest(success = false) {
    if (this.awaited) this.state.dispatch(new SetCheckAddressSuccess(success));
    this.awaited = false;
    this.state.dispatch(new slice.SetSelectedAddressLoading(false), new SetCheckAddressLoading(false));
  }
}
