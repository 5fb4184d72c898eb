import { DestroyRef, Directive, ElementRef, afterNextRender, inject } from '@angular/core';
import { blind } from '../ui/second-tap';

/**
 * For what stands above the categories but may arrive after them: it does not push away what is being read. A customer
 * who is still at the very top gets to see it, and taps rest until they have seen that all else has moved.
 */
@Directive({ selector: '[appLateBlock]' })
export class LateBlockDirective {
  constructor() {
    const block: HTMLElement = inject(ElementRef).nativeElement;
    let late = false;
    afterNextRender(() => (late = !block.offsetHeight));
    const arrived = new ResizeObserver(() => {
      const list = block.parentElement;
      if (!list || !block.offsetHeight) return;
      arrived.disconnect();
      if (list.scrollTop) {
        // Most browsers see to it themselves.
        if (!CSS.supports('overflow-anchor', 'auto')) list.scrollTop += block.offsetHeight;
      } else if (late) {
        // The list as a whole can still be scrolled.
        for (const part of list.children) part.animate({ pointerEvents: ['none', 'none'] }, blind);
      }
    });
    arrived.observe(block);
    inject(DestroyRef).onDestroy(() => arrived.disconnect());
  }
}
