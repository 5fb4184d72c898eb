import { DOCUMENT, DestroyRef, Injectable, afterRenderEffect, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { maxBy } from 'es-toolkit';
import { filter, fromEvent } from 'rxjs';
import { nativePlatform } from '../platform/native-platform';

type BackButton = CustomEvent<{ register(priority: number, handler: () => void): void }>;

/**
 * Handles the back button until the component is destroyed. Only the handler with the highest priority is called: pages
 * use 100, and overlays use more.
 */
export const onBackButton = (handler: () => void, priority = 100, isActive = () => true) =>
  fromEvent<BackButton>(document, 'ionBackButton')
    .pipe(filter(isActive), takeUntilDestroyed())
    .subscribe(({ detail }) => detail.register(priority, handler));

/** Keeps the browser's Back from leaving the app while `isNeeded` returns true. */
export function needBackEntry(isNeeded: () => boolean) {
  const [backEntries, layer] = [inject(BackEntries), {}];
  afterRenderEffect(() => backEntries.setLayer(layer, isNeeded()));
  inject(DestroyRef).onDestroy(() => backEntries.setLayer(layer, false));
}

/** Calls the back button handler with the highest priority. */
function pressBack() {
  const listeners: { priority: number; handler: () => void }[] = [];
  const register = (priority: number, handler: () => void) => listeners.push({ priority, handler });
  document.dispatchEvent(new CustomEvent('ionBackButton', { detail: { register } }));
  maxBy(listeners, ({ priority }) => priority)?.handler();
}

/**
 * Makes the browser's Back work like a phone's back button instead of leaving the app. For this, each layer above the
 * home page has a history entry: another page, a popup or the side menu. When a layer closes, its entry stays until
 * another layer uses it or Back passes it. Removing the entry by `history.back()` would cancel a reload or a redirect
 * to the bank. This service must be created before the router, so that its listeners are called first.
 */
@Injectable({ providedIn: 'root' })
export class BackEntries {
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly history = this.window.history;
  private readonly layers = new Set<unknown>();
  /** Number of the app's history entries below the current one. */
  private entriesBelow: number = this.history.state?.below ?? 0;
  private url = this.window.location.href;

  constructor() {
    fromEvent(this.window.document, 'backbutton').pipe(takeUntilDestroyed()).subscribe(pressBack);
    if (nativePlatform()) return;
    fromEvent<PopStateEvent>(this.window, 'popstate')
      .pipe(takeUntilDestroyed())
      .subscribe(event => this.onPopState(event));
    // Hides `hashchange` from the router, which also listens to `popstate`. With both events, the router would handle
    // each step twice and cancel the navigation that Back has just started.
    fromEvent(this.window, 'hashchange')
      .pipe(takeUntilDestroyed())
      .subscribe(event => event.stopImmediatePropagation());
    // Waits for the first tap to add history entries, because browsers skip entries that were added before it.
    fromEvent(this.window, 'click', { capture: true })
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.addEntries());
  }

  /** Registers a layer above the home page, or removes it. */
  setLayer(layer: unknown, isOpen: boolean) {
    if (nativePlatform() || isOpen === this.layers.has(layer)) return;
    if (!isOpen) return void this.layers.delete(layer);
    this.layers.add(layer);
    this.addEntries();
  }

  /** Returns the state for the current history entry, or for a new one if `addedEntries` is 1. */
  stateFor(state: object | null, url: string, addedEntries = 0) {
    this.url = url;
    this.entriesBelow += addedEntries;
    return { ...state, below: this.entriesBelow };
  }

  private addEntries() {
    if (this.window.navigator.userActivation?.hasBeenActive === false) return;
    while (this.entriesBelow < this.layers.size)
      this.history.pushState(this.stateFor(this.history.state, this.url, 1), '', this.url);
  }

  private onPopState(event: PopStateEvent) {
    const previousEntriesBelow = this.entriesBelow;
    // The app writes `below` into the state of its history entries. An entry without `below` is new: the customer has
    // typed a URL.
    this.entriesBelow = event.state?.below ?? previousEntriesBelow + 1;
    if (this.entriesBelow >= previousEntriesBelow) return;
    // Hides the event from the router, because the back button's handler decides whether the page changes.
    event.stopImmediatePropagation();
    this.history.replaceState(this.stateFor(event.state, this.url), '', this.url);
    // Waits, so that a page that is just opening can register its layer.
    setTimeout(() => {
      if (!this.layers.size) return this.history.back();
      pressBack();
      // Adds the history entry again if the handler hasn't closed the page or popup.
      setTimeout(() => this.addEntries(), 100);
    });
  }
}
