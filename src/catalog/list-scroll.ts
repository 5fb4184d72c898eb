import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

/**
 * How far the product list is scrolled, in pixels from both ends: what floats over the page comes and goes by it.
 * A stream, since a signal would have the page looked through at every step of a scroll.
 */
@Injectable()
export class ListScroll extends BehaviorSubject<{ top: number; bottom: number }> {
  constructor() {
    super({ top: 0, bottom: 0 });
  }
}
