import { inject } from '@angular/core';
import { FinalPrice } from '../checkout/final-price';

export function start() {
  inject(FinalPrice).follow();
}
