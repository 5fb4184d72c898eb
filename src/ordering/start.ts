import { inject } from '@angular/core';
import { StoreChange } from './stores/store-change';
import { ValidatingCartService } from './stores/validating-cart';

export function start() {
  inject(ValidatingCartService).validatingCartSubscriptions();
  inject(StoreChange).follow();
}
