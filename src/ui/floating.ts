import { DestroyRef, Directive, ElementRef, afterNextRender, inject } from '@angular/core';
import { pageContentSelector } from './autofocus';

/** Marks an element that floats over the edge of the page. Keeps focused elements from being hidden behind it. */
@Directive({ selector: '[appFloating]' })
export class FloatingDirective {
  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const page = document.querySelector<HTMLElement>(pageContentSelector);
      if (!page) return;
      const resizeObserver = new ResizeObserver(() => (page.style.scrollPaddingBlock = `${host.offsetHeight + 16}px`));
      resizeObserver.observe(host);
      destroyRef.onDestroy(() => {
        resizeObserver.disconnect();
        page.style.scrollPaddingBlock = '';
      });
    });
  }
}
