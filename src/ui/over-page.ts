import { DestroyRef, Directive, ElementRef, afterNextRender, inject } from '@angular/core';
import { pageContentSelector } from './autofocus';

/** Marks an element that covers the edge of the page, and keeps focused elements from being hidden behind it. */
@Directive({ selector: '[appOverPage]' })
export class OverPageDirective {
  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const page = document.querySelector<HTMLElement>(pageContentSelector);
      if (!page) return;
      const resized = new ResizeObserver(() => (page.style.scrollPaddingBlock = `${host.offsetHeight + 16}px`));
      resized.observe(host);
      destroyRef.onDestroy(() => {
        resized.disconnect();
        page.style.scrollPaddingBlock = '';
      });
    });
  }
}
