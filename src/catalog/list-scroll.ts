import { Injectable, signal } from '@angular/core';

/** How far the product list is scrolled, in pixels: what floats over the page comes and goes by it. */
@Injectable()
export class ListScroll {
  readonly fromTop = signal(0);
  /** Null before the first scrolling. */
  readonly fromBottom = signal<number | null>(null);
}
