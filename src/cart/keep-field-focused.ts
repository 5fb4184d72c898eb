import { ElementRef, Injector, Signal, afterNextRender, effect, inject } from '@angular/core';

/**
 * A customer who types or chooses while the cart changes its layout goes on in the same field, also where another one
 * has taken its place.
 */
export function keepFieldFocused(layout: Signal<unknown>) {
  const host: HTMLElement = inject(ElementRef).nativeElement;
  const injector = inject(Injector);

  // Runs while the former layout still stands.
  effect(() => {
    layout();
    const field = host.querySelector<HTMLElement>('.card :is(input, textarea):focus');
    if (!field) return;
    const section = field.closest('.card')!.localName;
    const fields = () => [...host.querySelectorAll<HTMLElement>(`${section} :is(input, textarea)`)];
    const index = fields().indexOf(field);
    const restoreFocus = () => {
      const newField = fields()[index];
      newField?.focus({ preventScroll: true });
      if (!field.matches('[type=radio], [type=checkbox]')) newField?.scrollIntoView({ block: 'nearest' });
    };
    afterNextRender(restoreFocus, { injector });
  });
}
