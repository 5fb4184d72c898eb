import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { doubleTapDelay } from '../ui/double-tap-guard';

/**
 * For what stands above the categories but may arrive after them: it does not push away what is being read. A customer
 * who is still at the very top sees all below it slide away, and taps rest there until then.
 */
@Directive({ selector: '[appLateBlock]' })
export class LateBlockDirective {
  constructor() {
    const block: HTMLElement = inject(ElementRef).nativeElement;
    let stood = true;
    const arrived = new ResizeObserver(() => {
      const late = !stood;
      stood = !!block.offsetHeight;
      const list = block.parentElement;
      if (!list || !late || !stood) return;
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
    arrived.observe(block);
    inject(DestroyRef).onDestroy(() => arrived.disconnect());
  }
}
