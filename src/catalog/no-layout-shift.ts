import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { doubleTapDelay } from '../ui/double-tap-guard';

/**
 * Keeps a block above the categories from moving the menu when its content arrives late. A list at its very top slides
 * down instead, and ignores taps meanwhile.
 */
@Directive({ selector: '[appNoLayoutShift]' })
export class NoLayoutShiftDirective {
  constructor() {
    const block: HTMLElement = inject(ElementRef).nativeElement;
    // A block that is there from the start isn't late.
    let visible = true;
    const resized = new ResizeObserver(() => {
      const wasVisible = visible;
      visible = !!block.offsetHeight;
      const list = block.parentElement;
      if (!list || wasVisible || !visible) return;
      if (list.scrollTop) {
        // Most browsers see to it themselves.
        if (!CSS.supports('overflow-anchor', 'auto')) list.scrollTop += block.offsetHeight;
      } else {
        const hidden = matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : block.offsetHeight;
        const pointerEvents = ['none', 'none'];
        const slide: KeyframeAnimationOptions = { duration: doubleTapDelay, easing: 'ease-out', composite: 'add' };
        block.animate({ pointerEvents, clipPath: [`inset(0 0 ${hidden}px)`, 'inset(0)'] }, slide);
        // The list as a whole can still be scrolled.
        for (let part = block.nextElementSibling; part; part = part.nextElementSibling)
          part.animate({ pointerEvents, translate: [`0 -${hidden}px`, 'none'] }, slide);
      }
    });
    resized.observe(block);
    inject(DestroyRef).onDestroy(() => resized.disconnect());
  }
}
