import { inject } from '@angular/core';
import { FinalPrice } from '../checkout/price/final-price';
import { CartOptions } from './extras/cart-options';

export function start() {
  inject(CartOptions).startListening();
  inject(FinalPrice).startListening();
}
