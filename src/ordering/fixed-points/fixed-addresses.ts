import { Injectable, inject } from '@angular/core';
import { pick } from 'es-toolkit';
import type { Address } from '../../core/records/address';
import type { Customer } from '../../core/records/customer';
import type { FixedPointAddress } from '../../core/records/delivery';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { AddressService } from '../address/address-check';
import { fixedPointsMapPopup } from '../popups';

/** Returns the address of a meeting point, marked as such, so that the cart asks for neither doorbell nor floor. */
export const addressOfPoint = ({ address, fixed_address_id, name, type }: FixedPointAddress): Address => ({
  ...address,
  fixed_address_id,
  fixed_address_name: name,
  fixed_address_type: type,
});

/**
 * Returns a change for `CustomerRecord.save()` that adds the address of a meeting point. If the customer has already
 * saved the address, only marks it as a meeting point.
 */
export const withPointAddress =
  (address: Address) =>
  ({ addresses = [] }: Customer): Partial<Customer> => {
    const marks = pick(address, ['fixed_address_id', 'fixed_address_name', 'fixed_address_type']);
    const isSaved = addresses.some(({ address_id }) => address_id === address.address_id);
    const markSaved = (saved: Address) => (saved.address_id === address.address_id ? { ...saved, ...marks } : saved);
    return { addresses: isSaved ? addresses.map(markSaved) : [...addresses, address] };
  };

/** Selects meeting points as delivery addresses. */
@Injectable({ providedIn: 'root' })
export class FixedAddressesService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly addressService = inject(AddressService);

  /** Lets the customer choose a meeting point on the map. */
  async choose() {
    const id = await this.dialogs.open(fixedPointsMapPopup);
    const points = this.state.now(state => state.deliveryMethodAddress.fixedPointsAddresses);
    const point = points?.find(({ fixed_address_id }) => fixed_address_id === id);
    if (point) await this.deliverTo(point);
  }

  /** Selects a meeting point as delivery address and saves it among the customer's addresses. */
  async deliverTo(point: FixedPointAddress) {
    if (!point.address) return;
    const address = addressOfPoint(point);
    const savedAddress = this.state.user()?.addresses?.find(({ address_id }) => address_id === address.address_id);
    const isSaved = savedAddress && savedAddress.fixed_address_type === address.fixed_address_type;
    await (isSaved
      ? this.addressService.selectAddress(address)
      : this.addressService.selectNewAddress(address, withPointAddress(address)));
  }
}
