import { inject } from '@angular/core';
import { DeepLinks } from './deep-links';

export function start() {
  inject(DeepLinks).follow();
}
