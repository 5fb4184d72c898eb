import { inject } from '@angular/core';
import { AddressService } from './address/address-check';
import { CustomerAddress } from './address/customer-address';
import { OfferedMethods } from './delivery-method/offered-methods';
import { DineInPosition } from './dine-in/dine-in-position';
import { DineInValidationsService } from './dine-in/dine-in-validations';
import { PreorderValidationService } from './preorder/preorder-validation';
import { ValidatingCartService } from './saved-cart/validating-cart';
import { StoreChange } from './stores/store-change';

export function start() {
  // `OfferedMethods` closes its popups on every navigation, so it has to exist from the start.
  inject(OfferedMethods);
  inject(ValidatingCartService).startListening();
  inject(AddressService).startListening();
  inject(CustomerAddress).startListening();
  inject(DineInPosition).startListening();
  inject(DineInValidationsService).startListening();
  inject(PreorderValidationService).startListening();
  inject(StoreChange).startListening();
}
