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

/** What takes the focus in a part of the page. */
export const autofocusSelector = '[data-autofocus]';

/** Holds what a page says, and takes the focus where nothing in it does. */
export const pageContentSelector = 'main section[tabindex]';

/** Lies above the page, and keeps the focus to itself. */
export const overlaySelector = 'ion-modal, ion-alert, ion-popover, ion-action-sheet, ion-loading';

/** It has been made, but has yet to open. */
export const isOverlayHidden = (overlay: Element) => overlay.classList.contains('overlay-hidden');

export const topOverlay = <E extends HTMLElement>() =>
  [...document.querySelectorAll<E>(overlaySelector)].filter(overlay => !isOverlayHidden(overlay)).at(-1);

/**
 * Ionic 9: a control draws its field some frames later than itself, so it is asked again. A customer who has chosen
 * another field by then stays there: what they type must not end up in this one.
 */
export function focusOn(element: Control, frames = 10) {
  if (element.setFocus) void element.setFocus();
  else (element.shadowRoot?.querySelector('button') ?? element).focus();
  if (!frames || element.matches(':focus-within')) return;
  const before = document.activeElement;
  requestAnimationFrame(() => {
    const active = document.activeElement;
    if (active === before || !active?.matches('input, textarea')) focusOn(element, frames - 1);
  });
}

/** A customer who pressed a button by key goes on with what has taken its place. */
export function moveFocus(host: HTMLElement, injector: Injector, selector = 'button') {
  const focusReplacement = () => {
    const { activeElement, body } = document;
    if (activeElement !== body && activeElement !== topOverlay()) return;
    host.querySelector<HTMLElement>(selector)?.focus({ preventScroll: true });
  };
  afterNextRender(focusReplacement, { injector });
}

/**
 * For a button that rests or goes while its work is done: true from when its click sets it, until somebody turns to
 * something else on the page. Then `appAutofocus` leads back to it, or to what has taken its place.
 */
export function injectWasPressed(button: string) {
  const pressed = signal(false);
  // iPhones: a button that is tapped doesn't take the focus.
  merge(fromEvent(document, 'focusin'), fromEvent(document, 'click'))
    .pipe(
      filter(({ target }) => (target as Element).matches(`${pageContentSelector} :not(${button}, ${button} *)`)),
      takeUntilDestroyed(),
    )
    .subscribe(() => pressed.set(false));
  return pressed;
}

/**
 * A field or button that takes the focus when it appears, when the popup around it does, and when this becomes true. What
 * lies above it lets it wait.
 */
@Directive({ selector: '[appAutofocus]', host: { '[attr.data-autofocus]': 'appAutofocus() || null' } })
export class FocusedDirective {
  readonly appAutofocus = input(true, { transform: booleanAttribute });

  constructor() {
    const host: Control = inject(ElementRef).nativeElement;
    afterRenderEffect(() => {
      if (!this.appAutofocus()) return;
      if (topOverlay()?.contains(host) ?? true) focusOn(host);
      // Ionic 9: a popup draws its content before it shows, when nothing in it can take the focus yet.
      host.closest('ion-modal')?.addEventListener('ionModalDidPresent', () => focusOn(host), { once: true });
    });
  }
}
