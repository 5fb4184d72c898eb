import { ElementRef, Injector, Signal, afterNextRender, effect, inject } from '@angular/core';

/** Keeps the focus in the same field when the layout of the cart changes, even if the field's element is replaced. */
export function keepFieldFocused(layout: Signal<unknown>) {
  const host: HTMLElement = inject(ElementRef).nativeElement;
  const injector = inject(Injector);

  // Effects run before the new layout is rendered, so the old field still has the focus.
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
