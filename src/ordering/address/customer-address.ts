import { Injectable, inject } from '@angular/core';
import { skip } from 'rxjs';
import { selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { CustomerRecord } from '../../customer/record/customer-record';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { AddressService, withAddress } from './address-check';

/** Keeps the address in use one that the signed-in customer may order to. */
@Injectable({ providedIn: 'root' })
export class CustomerAddress {
  private readonly state = injectState();
  private readonly record = inject(CustomerRecord);
  private readonly method = inject(DeliveryMethod);
  private readonly addresses = inject(AddressService);

  startListening() {
    // Only a guest's address joins the customer's own: one that a signed-in customer lacks was deleted on another
    // device. It can't be another customer's, since a sign-out clears it.
    let wasGuest = false;
    this.state.watch(selectVisitor).subscribe(visitor => {
      if (visitor === 'customer' && wasGuest) void this.saveGuestAddress();
      if (visitor === 'guest' || visitor === 'customer') wasGuest = visitor === 'guest';
    });
    // Each company has addresses of its own.
    this.state
      .watch(state => state.auth.migration_customer_id)
      .pipe(skip(1))
      .subscribe(() => this.addresses.recheck());
  }

  /** What a guest has chosen joins the customer's addresses, unless these are the companies'. */
  private async saveGuestAddress() {
    await this.addresses.choosing();
    const { selectedAddress, checkSelectedAddress } = this.state.now(state => state.deliveryMethodAddress);
    const address = selectedAddress ?? checkSelectedAddress;
    const isSaved = this.state.user()?.addresses?.some(({ address_id }) => address_id === address?.address_id);
    if (!address || isSaved) return;
    if (this.state.group()?.vatBasedCustomerAddressesActive) return this.method.clear();
    if (await this.record.save(withAddress(address))) await this.addresses.recheck();
  }
}
