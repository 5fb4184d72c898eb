import { Directive, ElementRef, afterNextRender, booleanAttribute, inject, input } from '@angular/core';

/** A field that takes the cursor when it appears, or when the popup around it does. */
@Directive({ selector: '[appFocused]' })
export class FocusedDirective {
  readonly appFocused = input(true, { transform: booleanAttribute });

  constructor() {
    const field: HTMLElement & { setFocus?(): Promise<void> } = inject(ElementRef).nativeElement;
    const focus = () => (field.setFocus ? void field.setFocus() : field.focus());
    afterNextRender(() => {
      if (!this.appFocused()) return;
      // A control draws its field a frame later than itself.
      requestAnimationFrame(focus);
      // A popup takes in its content before it shows.
      field.closest('ion-modal')?.addEventListener('ionModalDidPresent', focus, { once: true });
    });
  }
}
