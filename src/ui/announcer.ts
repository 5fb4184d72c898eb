import { DOCUMENT, Injectable, inject } from '@angular/core';

/** Tells those who listen to the screen what others see, without taking them away from what they do. */
@Injectable({ providedIn: 'root' })
export class Announcer {
  private readonly region = inject(DOCUMENT).createElement('div');

  constructor() {
    // It has to stand there before its text comes, and outside the page, which rests below an open popup.
    this.region.className = 'heard';
    this.region.role = 'status';
    inject(DOCUMENT).body.append(this.region);
  }

  /** New text nodes make a screen reader say even the same words again. */
  announce(text: string) {
    this.region.replaceChildren(text);
  }
}
