import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';

/**
 * For what stands above the categories but may arrive after them: it does not push away what is being read. Whoever is
 * still at the very top gets to see it.
 */
@Directive({ selector: '[appLateBlock]' })
export class LateBlockDirective {
  constructor() {
    // Most browsers see to it themselves.
    if (CSS.supports('overflow-anchor', 'auto')) return;
    const block: HTMLElement = inject(ElementRef).nativeElement;
    const arrived = new ResizeObserver(() => {
      const list = block.parentElement;
      if (!list || !block.offsetHeight) return;
      arrived.disconnect();
      if (list.scrollTop) list.scrollTop += block.offsetHeight;
    });
    arrived.observe(block);
    inject(DestroyRef).onDestroy(() => arrived.disconnect());
  }
}
