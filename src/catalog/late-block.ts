import { DestroyRef, Directive, ElementRef, afterNextRender, inject } from '@angular/core';
import { blind } from '../ui/second-tap';

/**
 * For what stands above the categories but may arrive after them: it does not push away what is being read. A customer
 * who is still at the very top sees all else slide away for it, and taps rest until then.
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
        const still = matchMedia('(prefers-reduced-motion: reduce)').matches;
        const translate = [still ? 'none' : `0 -${block.offsetHeight}px`, 'none'];
        // The list as a whole can still be scrolled.
        for (const part of list.children)
          part.animate(
            { pointerEvents: ['none', 'none'], translate },
            { duration: blind, easing: 'ease-out', composite: 'add' },
          );
      }
    });
    arrived.observe(block);
    inject(DestroyRef).onDestroy(() => arrived.disconnect());
  }
}
