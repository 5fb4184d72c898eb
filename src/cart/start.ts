import { inject } from '@angular/core';
import { FinalPrice } from '../checkout/final-price';
import { CartOptions } from './cart-options';

export function start() {
  inject(CartOptions).follow();
  inject(FinalPrice).follow();
}
