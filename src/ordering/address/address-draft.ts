import { Injectable, computed, inject, signal } from '@angular/core';
import { DataStorageService } from '../../core/data/data-storage';
import type { TypedAddressRequest } from '../../core/data/requests';
import type { Address, AddressComponents, DeliveryArea } from '../../core/records/address';
import { injectState } from '../../core/store/state';
import { uuid } from '../../core/uuid';
import type { LatLng } from '../../platform/position';
import { injectDialogs } from '../../ui/dialogs';
import { injectWithErrorAlert } from '../../ui/with-error-alert';
import { AddressService } from './address-check';
import { pickAreaCards, addressLatLng } from './areas';

export const requiredFields = ['street', 'street_number', 'postal_code'] as const;
type RequiredField = (typeof requiredFields)[number];

export const hasAllFields = ({ address_components: fields }: Address) => requiredFields.every(field => fields?.[field]);

/**
 * State of the form for a new address. The server looks up the typed address; the form holds the last result, with the
 * customer's later edits.
 */
@Injectable()
export class AddressDraft {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly addressService = inject(AddressService);

  readonly newAddress = signal<Address | null>(null);
  readonly deliveryAreas = signal<DeliveryArea[] | null>(null);
  /** True while the server searches for the typed address. */
  readonly searching = signal(false);
  /** True while changed fields or a moved pin are being checked. */
  readonly checking = signal(false);
  readonly saving = signal(false);
  /** True if a field had the focus since the last successful check. */
  readonly touched = signal(false);

  readonly latLng = computed(() => addressLatLng(this.newAddress() ?? {}));
  readonly areaCards = computed(() => {
    const areas = this.deliveryAreas();
    return areas && pickAreaCards(areas, this.stores());
  });

  private readonly stores = this.state.select(state => state.stores.stores);

  edit(field: RequiredField, text: string) {
    this.newAddress.update(
      address => address && { ...address, address_components: { ...address.address_components, [field]: text } },
    );
  }

  /** Searches for a typed address. Resolves with true if the server found one. */
  search(street: string): Promise<boolean> {
    return this.check({ street }, this.searching);
  }

  /**
   * Checks the edited fields, or the position to which the customer moved the pin. Resolves with true if the check
   * succeeded.
   */
  async checkAgain(pinLatLng?: LatLng): Promise<boolean> {
    const fields: AddressComponents = this.newAddress()?.address_components ?? {};
    const { street, street_number, postal_code, googleLat, googleLng } = fields;
    if (!street) {
      await this.dialogs.alert('new-address-modal.please-fill-street');
      return false;
    }
    if (!street_number && !postal_code && !googleLat && !googleLng && !pinLatLng) return this.search(street);
    const pinFields = pinLatLng && { userLat: pinLatLng.lat, userLng: pinLatLng.lng };
    return this.check({ street, street_number, postal_code, googleLat, googleLng, ...pinFields }, this.checking);
  }

  /**
   * Saves the address for the customer and selects it for the order. Keeps the input if that fails. `withSpinner` shows
   * a spinner over the page, for callers that show no loading state themselves.
   */
  async save(address = this.newAddress() ?? {}, { withSpinner = false } = {}): Promise<boolean> {
    // Enter may submit the form again before the fields are disabled.
    if (this.saving()) return false;
    const error = this.errorOf(address);
    if (error) {
      await this.dialogs.alert(error);
      return false;
    }
    this.saving.set(true);
    const hideSpinner = withSpinner ? this.dialogs.showSpinner() : undefined;
    const saved = await this.addressService.selectNewAddress({ ...address, address_id: uuid() });
    hideSpinner?.();
    this.saving.set(false);
    return saved;
  }

  clear() {
    this.newAddress.set(null);
    this.deliveryAreas.set(null);
    this.touched.set(false);
  }

  private errorOf(address: Address): string | undefined {
    if (!hasAllFields(address)) return 'new-address-modal.please-fill-all-the-address-fields';
    if (!addressLatLng(address)) return 'new-address-modal.please-fill-all-the-address-fields-correctly';
    const isServed = this.deliveryAreas()?.length || this.state.currentStore()?.disableDeliveryAreas;
    return isServed ? undefined : 'new-address-modal.no-delivery-areas-that-serves-your-location';
  }

  private async check(fields: Partial<TypedAddressRequest>, isLoading: typeof this.searching) {
    const addressBefore = this.newAddress();
    isLoading.set(true);
    const result = await this.fetchAddress(fields);
    isLoading.set(false);
    // The customer may have started to enter another address during the request.
    if (!result || this.newAddress() !== addressBefore) return false;
    const { currentAddress = addressBefore, deliveryAreas } = result;
    this.newAddress.set(currentAddress);
    if (deliveryAreas) this.deliveryAreas.set(deliveryAreas);
    this.touched.set(false);
    if (!this.latLng()) void this.dialogs.alert('new-address-modal.please-fill-all-the-address-fields');
    return true;
  }

  private fetchAddress(fields: Partial<TypedAddressRequest>) {
    const { group = '', googleMapsCountryCode } = this.state.group() ?? {};
    const emptyFields = { street_number: null, postal_code: null, userLat: null, userLng: null };
    const query = { street: '', ...emptyFields, googleLat: null, googleLng: null, ...fields };
    const languageCode = this.state.language();
    return this.withErrorAlert(this.data.checkTypedAddress({ ...query, languageCode, googleMapsCountryCode, group }));
  }
}
