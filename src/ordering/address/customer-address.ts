import { Injectable, inject } from '@angular/core';
import { filter, skip } from 'rxjs';
import { injectState } from '../../core/store/state';
import { CustomerRecord } from '../../realtime/customer-record';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { AddressService } from './address-check';

/** Keeps the address in use one that the signed-in customer may order to. */
@Injectable({ providedIn: 'root' })
export class CustomerAddress {
  private readonly state = injectState();
  private readonly record = inject(CustomerRecord);
  private readonly method = inject(DeliveryMethod);
  private readonly addresses = inject(AddressService);

  follow() {
    this.state
      .watch(state => state.auth.user?.customer_id)
      .pipe(filter(Boolean))
      .subscribe(() => this.adopt());
    // Each company has addresses of its own.
    this.state
      .watch(state => state.auth.migration_customer_id)
      .pipe(skip(1))
      .subscribe(() => this.addresses.recheck());
  }

  /** What was chosen as a guest joins the customer's addresses, unless these are the companies'. */
  private async adopt() {
    await this.addresses.choosing();
    const address = this.state.now(state => state.deliveryMethodAddress.selectedAddress);
    const own = this.state.user()?.addresses?.some(({ address_id }) => address_id === address?.address_id);
    if (!address || own) return;
    if (this.state.group()?.vatBasedCustomerAddressesActive) return this.method.clear();
    const saved = await this.record.save(({ addresses = [] }) => ({ addresses: [...addresses, address] }));
    if (saved) await this.addresses.recheck();
  }
}
