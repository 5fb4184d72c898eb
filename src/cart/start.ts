import { inject } from '@angular/core';
import { FinalPrice } from './final-price';

export function start() {
  inject(FinalPrice).follow();
}
