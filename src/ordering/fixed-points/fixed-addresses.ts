import { Injectable, inject } from '@angular/core';
import type { FixedPointAddress } from '../../core/records/delivery';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { AddressService } from '../address/address-check';
import { fixedPointsMapPopup } from '../popups';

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
  async deliverTo({ address: pointAddress, fixed_address_id, name, type }: FixedPointAddress) {
    if (!pointAddress) return;
    const address = { ...pointAddress, fixed_address_id, fixed_address_name: name, fixed_address_type: type };
    const isSaved = this.state.user()?.addresses?.some(({ address_id }) => address_id === pointAddress.address_id);
    await (isSaved ? this.addressService.selectAddress(address) : this.addressService.selectNewAddress(address));
  }
}
