import { DOCUMENT, Injectable, inject } from '@angular/core';

/** Announces text to screen readers without moving the focus. */
@Injectable({ providedIn: 'root' })
export class Announcer {
  private readonly region = inject(DOCUMENT).createElement('div');

  constructor() {
    // The element must exist before its text is set, because screen readers only announce changes. The element is
    // outside the page, because screen readers ignore the page while a popup is open.
    this.region.className = 'heard';
    this.region.role = 'status';
    inject(DOCUMENT).body.append(this.region);
  }

  /** Replaces the text node, so that screen readers also read out a repeated text. */
  announce(text: string) {
    this.region.replaceChildren(text);
  }
}
