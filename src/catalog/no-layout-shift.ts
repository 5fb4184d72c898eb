import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { doubleTapDelay } from '../ui/double-tap-guard';

/**
 * Keeps the menu in place when a block above the categories appears late. If the list is at its top, the block slides
 * in, and taps are ignored until it has stopped.
 */
@Directive({ selector: '[appNoLayoutShift]' })
export class NoLayoutShiftDirective {
  constructor() {
    const block: HTMLElement = inject(ElementRef).nativeElement;
    // A block that is visible from the start causes no shift.
    let visible = true;
    const resized = new ResizeObserver(() => {
      const wasVisible = visible;
      visible = !!block.offsetHeight;
      const list = block.parentElement;
      if (!list || wasVisible || !visible) return;
      if (list.scrollTop) {
        // Most browsers correct the scroll position themselves.
        if (!CSS.supports('overflow-anchor', 'auto')) list.scrollTop += block.offsetHeight;
      } else {
        const hidden = matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : block.offsetHeight;
        const pointerEvents = ['none', 'none'];
        const slide: KeyframeAnimationOptions = { duration: doubleTapDelay, easing: 'ease-out', composite: 'add' };
        block.animate({ pointerEvents, clipPath: [`inset(0 0 ${hidden}px)`, 'inset(0)'] }, slide);
        // Only the content ignores taps, so the list can still be scrolled.
        for (let part = block.nextElementSibling; part; part = part.nextElementSibling)
          part.animate({ pointerEvents, translate: [`0 -${hidden}px`, 'none'] }, slide);
      }
    });
    resized.observe(block);
    inject(DestroyRef).onDestroy(() => resized.disconnect());
  }
}
