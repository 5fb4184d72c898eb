import {
  Directive,
  ElementRef,
  Injector,
  afterNextRender,
  afterRenderEffect,
  booleanAttribute,
  inject,
  input,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent, merge } from 'rxjs';

type Control = HTMLElement & { setFocus?(): Promise<void> };

/** Selector of elements with `appAutofocus`, which take the focus when their page or popup opens. */
export const autofocusSelector = '[data-autofocus]';

/** Selector of the page's content, which takes the focus if nothing in it has `appAutofocus`. */
export const pageContentSelector = 'main section[tabindex]';

/** Selector of overlays, which lie above the page and keep the focus. */
export const overlaySelector = 'ion-modal, ion-alert, ion-popover, ion-action-sheet, ion-loading';

/** Returns true for an overlay that was created, but is not presented yet. */
export const isOverlayHidden = (overlay: Element) => overlay.classList.contains('overlay-hidden');

export const topOverlay = <E extends HTMLElement>() =>
  [...document.querySelectorAll<E>(overlaySelector)].filter(overlay => !isOverlayHidden(overlay)).at(-1);

/**
 * Focuses the element. Ionic 9: a control renders its field some frames late, so this function tries again in the next
 * frames. It stops if the customer has focused another field meanwhile, so that typed text stays in that field.
 */
export function focusOn(element: Control, remainingFrames = 10) {
  if (element.setFocus) void element.setFocus();
  else (element.shadowRoot?.querySelector('button') ?? element).focus();
  if (!remainingFrames || element.matches(':focus-within')) return;
  const formerElement = document.activeElement;
  requestAnimationFrame(() => {
    const focusedElement = document.activeElement;
    if (focusedElement === formerElement || !focusedElement?.matches('input, textarea'))
      focusOn(element, remainingFrames - 1);
  });
}

/** Moves the focus from a pressed button that has disappeared to its replacement, for keyboard users. */
export function moveFocus(host: HTMLElement, injector: Injector, selector = 'button') {
  const focusReplacement = () => {
    const { activeElement, body } = document;
    if (activeElement !== body && activeElement !== topOverlay()) return;
    host.querySelector<HTMLElement>(selector)?.focus({ preventScroll: true });
  };
  afterNextRender(focusReplacement, { injector });
}

/**
 * Helps a button to get the focus back if it is disabled or removed while its action runs. `button` is its selector.
 * Set the returned signal to true when the button is clicked, and bind the signal to the button's `appAutofocus`. The
 * signal becomes false once the customer focuses or taps anything else on the page.
 */
export function injectWasPressed(button: string) {
  const wasPressed = signal(false);
  // Also listens to clicks, because iPhones don't focus a tapped button.
  merge(fromEvent(document, 'focusin'), fromEvent(document, 'click'))
    .pipe(
      filter(({ target }) => (target as Element).matches(`${pageContentSelector} :not(${button}, ${button} *)`)),
      takeUntilDestroyed(),
    )
    .subscribe(() => wasPressed.set(false));
  return wasPressed;
}

/**
 * Focuses a field or button when it appears, when its popup opens, and when `appAutofocus` becomes true. Does nothing
 * while another overlay lies above the element.
 */
@Directive({ selector: '[appAutofocus]', host: { '[attr.data-autofocus]': 'appAutofocus() || null' } })
export class AutofocusDirective {
  readonly appAutofocus = input(true, { transform: booleanAttribute });

  constructor() {
    const host: Control = inject(ElementRef).nativeElement;
    afterRenderEffect(() => {
      if (!this.appAutofocus()) return;
      if (topOverlay()?.contains(host) ?? true) focusOn(host);
      // Ionic 9: a popup renders its content while it is still hidden and can't be focused. So focus again once the
      // popup is visible.
      host.closest('ion-modal')?.addEventListener('ionModalDidPresent', () => focusOn(host), { once: true });
    });
  }
}
