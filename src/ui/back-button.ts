import { DOCUMENT, DestroyRef, Injectable, afterRenderEffect, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { maxBy } from 'es-toolkit';
import { filter, fromEvent } from 'rxjs';
import { nativePlatform } from '../platform/native-platform';

type BackButton = CustomEvent<{ register(priority: number, handler: () => void): void }>;

/**
 * Answers the back button as long as the component lives, unless something lies above it:
 * pages listen with 100, what opens above them with more.
 */
export const onBackButton = (handler: () => void, priority = 100, isActive = () => true) =>
  fromEvent<BackButton>(document, 'ionBackButton')
    .pipe(filter(isActive), takeUntilDestroyed())
    .subscribe(({ detail }) => detail.register(priority, handler));

/** As long as this is true, a browser's Back has something to do before it leaves the shop. */
export function needBackEntry(isNeeded: () => boolean) {
  const [backEntries, layer] = [inject(BackEntries), {}];
  afterRenderEffect(() => backEntries.setLayer(layer, isNeeded()));
  inject(DestroyRef).onDestroy(() => backEntries.setLayer(layer, false));
}

/** Has the one answer who listens with the highest priority. */
function pressBack() {
  const listeners: { priority: number; handler: () => void }[] = [];
  const register = (priority: number, handler: () => void) => listeners.push({ priority, handler });
  document.dispatchEvent(new CustomEvent('ionBackButton', { detail: { register } }));
  maxBy(listeners, ({ priority }) => priority)?.handler();
}

/**
 * Makes the browser's Back do what the back button of a phone does, instead of leaving the shop: every page but the home
 * page, and each layer above it, has a history entry of its own, whose way back is ours to answer. One that is no longer
 * needed stays behind for the next page or layer, or until Back passes it; the app never steps back by itself, which would
 * end a reload or a way to the bank that has just begun. It has to listen before the router does.
 */
@Injectable({ providedIn: 'root' })
export class BackEntries {
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly history = this.window.history;
  private readonly layers = new Set<unknown>();
  /** How many entries of the shop lie below the present one, and the address of what shows. */
  private entriesBelow: number = this.history.state?.below ?? 0;
  private url = this.window.location.href;

  constructor() {
    fromEvent(this.window.document, 'backbutton').pipe(takeUntilDestroyed()).subscribe(pressBack);
    if (nativePlatform()) return;
    fromEvent<PopStateEvent>(this.window, 'popstate')
      .pipe(takeUntilDestroyed())
      .subscribe(event => this.onPopState(event));
    // The router would hear of each step a second time, and give up the way that Back has just begun.
    fromEvent(this.window, 'hashchange')
      .pipe(takeUntilDestroyed())
      .subscribe(event => event.stopImmediatePropagation());
    // Browsers pass over entries that come before the first tap.
    fromEvent(this.window, 'click', { capture: true })
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.addEntries());
  }

  /** Says that something lies above the home page, or no longer does. */
  setLayer(layer: unknown, open: boolean) {
    if (nativePlatform() || open === this.layers.has(layer)) return;
    if (!open) return void this.layers.delete(layer);
    this.layers.add(layer);
    this.addEntries();
  }

  /** Marks the present entry, or a new one above it, which shows this address. */
  mark(state: object | null, url: string, above = 0) {
    this.url = url;
    this.entriesBelow += above;
    return { ...state, below: this.entriesBelow };
  }

  private addEntries() {
    if (this.window.navigator.userActivation?.hasBeenActive === false) return;
    while (this.entriesBelow < this.layers.size)
      this.history.pushState(this.mark(this.history.state, this.url, 1), '', this.url);
  }

  private onPopState(event: PopStateEvent) {
    const previous = this.entriesBelow;
    // Without a mark it is an address that somebody has typed.
    this.entriesBelow = event.state?.below ?? previous + 1;
    if (this.entriesBelow >= previous) return;
    // The router hears of no step back: what shows stays until Back is answered.
    event.stopImmediatePropagation();
    this.history.replaceState(this.mark(event.state, this.url), '', this.url);
    // A page that is just opening takes its place once it is drawn.
    setTimeout(() => {
      if (!this.layers.size) return this.history.back();
      pressBack();
      // What stays open, whatever is pressed, needs its entry again.
      setTimeout(() => this.addEntries(), 100);
    });
  }
}
