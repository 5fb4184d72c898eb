import { Injectable, inject } from '@angular/core';
import { skip } from 'rxjs';
import { selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { CustomerRecord } from '../../realtime/customer-record';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { AddressService, withAddress } from './address-check';

/** Keeps the address in use one that the signed-in customer may order to. */
@Injectable({ providedIn: 'root' })
export class CustomerAddress {
  private readonly state = injectState();
  private readonly record = inject(CustomerRecord);
  private readonly method = inject(DeliveryMethod);
  private readonly addresses = inject(AddressService);

  follow() {
    // Whoever takes another customer's place was no guest: the address in use may be that customer's home.
    let asGuest: number | undefined;
    this.state
      .watch(state => ({
        visitor: selectVisitor(state),
        customer_id: state.auth.user?.customer_id,
        session: state.auth.session,
      }))
      .subscribe(({ visitor, customer_id, session }) => {
        if (customer_id) {
          if (session === asGuest) void this.adopt();
          asGuest = undefined;
        } else if (visitor === 'guest') asGuest = session;
      });
    // Each company has addresses of its own.
    this.state
      .watch(state => state.auth.migration_customer_id)
      .pipe(skip(1))
      .subscribe(() => this.addresses.recheck());
  }

  /** What was chosen as a guest joins the customer's addresses, unless these are the companies'. */
  private async adopt() {
    await this.addresses.choosing();
    const { selectedAddress, checkSelectedAddress } = this.state.now(state => state.deliveryMethodAddress);
    const address = selectedAddress ?? checkSelectedAddress;
    const own = this.state.user()?.addresses?.some(({ address_id }) => address_id === address?.address_id);
    if (!address || own) return;
    if (this.state.group()?.vatBasedCustomerAddressesActive) return this.method.clear();
    if (await this.record.save(withAddress(address))) await this.addresses.recheck();
  }
}
