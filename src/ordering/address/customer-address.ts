import { Injectable, inject } from '@angular/core';
import { skip } from 'rxjs';
import { selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { CustomerRecord } from '../../customer/record/customer-record';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { AddressService, withAddress } from './address-check';

/** Keeps the selected address valid for the signed-in customer and their company. */
@Injectable({ providedIn: 'root' })
export class CustomerAddress {
  private readonly state = injectState();
  private readonly record = inject(CustomerRecord);
  private readonly deliveryMethod = inject(DeliveryMethod);
  private readonly addressService = inject(AddressService);

  startListening() {
    // Saves the selected address only when a guest signs in. Customers who were already signed in may have deleted it
    // on another device. Signing out clears the selected address, so it never belongs to a former customer.
    let wasGuest = false;
    this.state.watch(selectVisitor).subscribe(visitor => {
      if (visitor === 'customer' && wasGuest) void this.saveGuestAddress();
      if (visitor === 'guest' || visitor === 'customer') wasGuest = visitor === 'guest';
    });
    // Addresses may belong to companies, so a change of company needs a recheck.
    this.state
      .watch(state => state.auth.migration_customer_id)
      .pipe(skip(1))
      .subscribe(() => this.addressService.recheck());
  }

  /**
   * Saves the address that the customer chose before signing in. If the group's addresses belong to companies, clears
   * the order type instead, because this address belongs to none.
   */
  private async saveGuestAddress() {
    await this.addressService.runningSelection();
    const { selectedAddress, checkSelectedAddress } = this.state.now(state => state.deliveryMethodAddress);
    const address = selectedAddress ?? checkSelectedAddress;
    const isSaved = this.state.user()?.addresses?.some(({ address_id }) => address_id === address?.address_id);
    if (!address || isSaved) return;
    if (this.state.group()?.vatBasedCustomerAddressesActive) return this.deliveryMethod.clear();
    if (await this.record.save(withAddress(address))) await this.addressService.recheck();
  }
}
