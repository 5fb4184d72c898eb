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
    let isVisible = true;
    const resizeObserver = new ResizeObserver(() => {
      const wasVisible = isVisible;
      isVisible = !!block.offsetHeight;
      const list = block.parentElement;
      if (!list || wasVisible || !isVisible) return;
      if (list.scrollTop) {
        // Most browsers correct the scroll position themselves.
        if (!CSS.supports('overflow-anchor', 'auto')) list.scrollTop += block.offsetHeight;
      } else {
        const slideDistance = matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : block.offsetHeight;
        const pointerEvents = ['none', 'none'];
        const slideOptions: KeyframeAnimationOptions = {
          duration: doubleTapDelay,
          easing: 'ease-out',
          composite: 'add',
        };
        block.animate({ pointerEvents, clipPath: [`inset(0 0 ${slideDistance}px)`, 'inset(0)'] }, slideOptions);
        // Disables taps on the elements in the list, not on the list itself, so that it can still be scrolled.
        for (let sibling = block.nextElementSibling; sibling; sibling = sibling.nextElementSibling)
          sibling.animate({ pointerEvents, translate: [`0 -${slideDistance}px`, 'none'] }, slideOptions);
      }
    });
    resizeObserver.observe(block);
    inject(DestroyRef).onDestroy(() => resizeObserver.disconnect());
  }
}
