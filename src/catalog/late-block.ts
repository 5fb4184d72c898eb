import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';

/** From then on somebody reads the list, in milliseconds. */
const settled = 1000;

/** For what stands above the categories but may arrive after them: it does not push away what is being read. */
@Directive({ selector: '[appLateBlock]' })
export class LateBlockDirective {
  constructor() {
    const block: HTMLElement = inject(ElementRef).nativeElement;
    const begin = performance.now();
    const arrived = new ResizeObserver(() => {
      const list = block.parentElement;
      if (!list || !block.offsetHeight) return;
      arrived.disconnect();
      // Above the visible part many browsers see to it themselves.
      const held = block.offsetTop < list.scrollTop && CSS.supports('overflow-anchor', 'auto');
      if (!held && performance.now() - begin > settled) list.scrollTop += block.offsetHeight;
    });
    arrived.observe(block);
    inject(DestroyRef).onDestroy(() => arrived.disconnect());
  }
}
