import { DestroyRef, EnvironmentInjector, Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { OverlayEventDetail } from '@ionic/core/components';
import { delay, filter, firstValueFrom, fromEvent, merge, take, tap, timer } from 'rxjs';
import { injectState } from '../core/store/state';
import {
  overlaySelector,
  focusOn,
  autofocusSelector,
  isOverlayHidden,
  pageContentSelector,
  topOverlay,
} from './autofocus';
import { BackEntries } from './back-button';
import { DoubleTapGuard } from './double-tap-guard';

/** Common members of Ionic's overlays. */
export interface Overlay extends HTMLElement {
  backdropDismiss?: boolean;
  present(): Promise<void>;
  dismiss(data?: unknown, role?: string): Promise<boolean>;
  onDidDismiss(): Promise<OverlayEventDetail>;
}

export interface OverlayEntry {
  id: string | symbol;
  /** Can't be closed by the back button or Escape. */
  persistent?: boolean;
  /** Stays open when the customer signs out. */
  keepOnSignOut?: boolean;
  /**
   * For overlays that open without a tap. The overlay waits until nothing else is open above `parent`. Then it opens if
   * `whenIdle` returns true.
   */
  whenIdle?: () => boolean;
  isQueued?: boolean;
  /** Popup that opened this overlay; undefined if a page opened it. */
  parent?: OverlayEntry;
  /** True for toasts: `whenIdle` overlays don't wait for them. */
  isTransient?: boolean;
  overlay?: Overlay;
  isClosed?: boolean;
  /** Value of `auth.visits` when the overlay was opened. `visits` increases at each sign-out. */
  visits?: number;
}

type BackButton = CustomEvent<{ register(priority: number, handler: () => void): void }>;

/** Opens only one overlay with the same `id` at a time. The back button and Escape close the top one. */
@Injectable({ providedIn: 'root' })
export class Overlays {
  readonly appInjector = inject(EnvironmentInjector);
  private readonly appLifetime = inject(DestroyRef);
  private readonly state = injectState();
  private readonly entries = new Map<OverlayEntry['id'], OverlayEntry>();
  /** Number of running downloads that a tap has started. The loading indicator is visible until the number is 0. */
  readonly loadingCount = signal(0);

  constructor() {
    fromEvent<BackButton>(document, 'ionBackButton')
      .pipe(takeUntilDestroyed())
      .subscribe(({ detail }) => {
        const top = this.top();
        // Pages use the priority 100, so their handlers aren't called while an overlay is open.
        if (top) detail.register(200, () => this.cancel(top));
      });
    fromEvent<KeyboardEvent>(document, 'keydown')
      .pipe(takeUntilDestroyed())
      .subscribe(event => {
        const top = event.key === 'Escape' ? this.top() : undefined;
        // Ionic 9: overlays with `backdropDismiss` handle Escape themselves.
        if (top && !top.backdropDismiss) this.cancel(top);
        // Ionic 9: in an alert's list, arrow keys select the next choice, but also scroll the list.
        const isAlertList = (event.target as Element).closest('ion-alert')?.querySelector('[role=radio]');
        if (isAlertList && event.key.startsWith('Arrow')) event.preventDefault();
        this.scrollByKey(event);
      });

    // The next customer must not answer a question meant for the former one.
    this.state
      .watch(({ auth }) => auth.visits)
      .subscribe(visits =>
        [...this.entries.values()]
          .filter(entry => !entry.keepOnSignOut && entry.visits !== visits)
          .forEach(entry => this.end(entry)),
      );

    const doubleTapGuard = inject(DoubleTapGuard);
    merge(fromEvent(document, 'willPresent'), fromEvent(document, 'willDismiss'))
      .pipe(
        // Ignores loading indicators, because no button appears or moves when they open or close.
        filter(({ target }) => (target as Element).matches(`:is(${overlaySelector}):not(ion-loading)`)),
        takeUntilDestroyed(),
      )
      .subscribe(() => doubleTapGuard.block());

    const backEntries = inject(BackEntries);
    const visibilityChanges = merge(fromEvent(document, 'didPresent'), fromEvent(document, 'didDismiss')).pipe(
      filter(({ target }) => (target as Element).matches(overlaySelector)),
      takeUntilDestroyed(),
    );
    // A loading indicator needs no history entry, because the back button doesn't close it.
    visibilityChanges
      .pipe(filter(({ target }) => !(target as Element).matches('ion-loading')))
      .subscribe(({ target, type }) => backEntries.setLayer(target, type === 'didPresent'));
    // Ionic 9: a closing overlay first returns the focus to the element that had it before. `delay(0)` waits for that.
    visibilityChanges.pipe(delay(0)).subscribe(() => {
      if (!this.top()) this.restorePage();
      this.restoreFocus();
    });
  }

  /**
   * Shows an overlay until it is closed or `destroyRef` is destroyed; resolves with its result. Resolves with undefined
   * if the overlay didn't open, for example because one with the same `id` is open. Without `destroyRef`, the overlay
   * can stay open as long as the app runs.
   */
  async show(entry: OverlayEntry, create: () => Promise<Overlay | undefined>, destroyRef = this.appLifetime) {
    const existingEntry = this.entries.get(entry.id);
    if (destroyRef.destroyed || (existingEntry && !existingEntry.isQueued)) return undefined;
    // Replaces a queued overlay with the same `id`.
    if (existingEntry) this.end(existingEntry);
    entry.visits = this.state.now(({ auth }) => auth.visits);
    this.entries.set(entry.id, entry);
    const stopWatchingOwner = destroyRef.onDestroy(() => this.end(entry));
    try {
      if (entry.whenIdle) await this.waitUntilIdle(entry, entry.whenIdle);
      const overlay = entry.isClosed
        ? undefined
        : await (entry.whenIdle ? create() : this.withLoadingIndicator(create()));
      // The customer may have opened something else while the overlay was loading.
      if (overlay && entry.whenIdle) await this.waitUntilIdle(entry, entry.whenIdle, 0);
      if (entry.isClosed) overlay?.remove();
      if (entry.isClosed || !overlay) return undefined;
      entry.overlay = overlay;
      const dismissed = overlay.onDidDismiss();
      await overlay.present();
      return await dismissed;
    } finally {
      stopWatchingOwner();
      this.removeEntry(entry);
    }
  }

  /** Shows the loading indicator if `promise` takes a while. */
  async withLoadingIndicator<T>(promise: Promise<T>): Promise<T> {
    this.loadingCount.update(count => count + 1);
    try {
      return await promise;
    } finally {
      this.loadingCount.update(count => count - 1);
    }
  }

  /** Keeps `whenIdle` overlays waiting until `promise` settles, because the customer is about to open something. */
  async holdBackUntil(promise: Promise<unknown>) {
    const entry: OverlayEntry = { id: Symbol('coming'), keepOnSignOut: true };
    this.entries.set(entry.id, entry);
    await promise.finally(() => this.removeEntry(entry));
  }

  close(id: OverlayEntry['id']) {
    const entry = this.entries.get(id);
    if (entry) this.end(entry);
  }

  end(entry: OverlayEntry, result?: unknown) {
    if (entry.isClosed) return;
    entry.isClosed = true;
    this.removeEntry(entry);
    void entry.overlay?.dismiss(result);
  }

  /**
   * Resolves once nothing is open or opening above `parent`, or above the page if there is no `parent`. Never resolves
   * if `destroyRef` is destroyed first.
   */
  whenNothingOpen(destroyRef: DestroyRef, parent?: OverlayEntry) {
    return new Promise<void>(resolve =>
      timer(500, 500)
        .pipe(
          filter(() => this.isNothingOpen(parent)),
          take(1),
          takeUntilDestroyed(destroyRef),
        )
        .subscribe(() => resolve()),
    );
  }

  /** Returns whether nothing is open or opening above `parent`, or above the page if there is no `parent`. */
  isNothingOpen(parent?: OverlayEntry): boolean {
    const isOpening = ({ overlay, isQueued, isTransient }: OverlayEntry) =>
      (!overlay || isOverlayHidden(overlay)) && !isQueued && !isTransient;
    // The page is inert while the side menu is open.
    const isMenuOpen = !!document.querySelector('main[inert]');
    return !isMenuOpen && this.top() === parent?.overlay && ![...this.entries.values()].some(isOpening);
  }

  private async waitUntilIdle(entry: OverlayEntry, isWanted: () => boolean, initialDelay = 500) {
    entry.isQueued = true;
    const idle = timer(initialDelay, 500).pipe(
      filter(() => !!entry.isClosed || this.isNothingOpen(entry.parent)),
      // The overlay is about to open, so the next one in the queue has to wait.
      tap(() => (entry.isQueued = false)),
    );
    await firstValueFrom(idle);
    if (!isWanted()) this.end(entry);
  }

  private removeEntry(entry: OverlayEntry) {
    if (this.entries.get(entry.id) !== entry) return;
    this.entries.delete(entry.id);
    // Closes the toasts above the overlay. A toast that is still loading stays, because the overlay opened it while
    // closing, for example to show "Saved".
    const toasts = [...this.entries.values()].filter(
      ({ parent, isTransient, overlay }) => parent === entry && isTransient && overlay,
    );
    toasts.forEach(toast => this.end(toast));
  }

  /** Returns the top alert if it has an input. A toast shown above such an alert closes together with it. */
  alertWithInput() {
    const top = this.top();
    // Firefox throws an error for `:has()` up to version 120.
    if (!top?.matches('ion-alert') || !top.querySelector('input, textarea')) return undefined;
    return [...this.entries.values()].find(({ overlay }) => overlay === top);
  }

  /** Returns the top overlay, even if it was opened by a control such as `ion-select`. */
  top() {
    return topOverlay<Overlay>();
  }

  private cancel(top: Overlay) {
    const entry = [...this.entries.values()].find(({ overlay }) => overlay === top);
    if (entry ? !entry.persistent : top.backdropDismiss) void top.dismiss(undefined, 'cancel');
  }

  /**
   * Makes the page scrollable and visible to screen readers again after the last overlay has closed. Ionic 9: without
   * this function, the page would stay locked if two overlays close at the same time.
   */
  private restorePage() {
    document.getElementById('ion-view-container-root')?.removeAttribute('aria-hidden');
    document.body.classList.remove('backdrop-no-scroll');
  }

  /** Scrolls the lists in the focused page or popup. Browsers scroll only the focused element and its parents. */
  private scrollByKey({ key, shiftKey, target }: KeyboardEvent) {
    const focusedElement = target as Element;
    const areaSelector = `${pageContentSelector}, ion-modal`;
    // In a search field, the other keys move the cursor.
    const isSearching = focusedElement.matches('[type=search]') && key.startsWith('Page');
    const area = isSearching ? focusedElement.closest(areaSelector) : focusedElement;
    if (!area?.matches(areaSelector)) return;
    for (const list of area.querySelectorAll('[data-scroller]')) {
      if (list.contains(focusedElement)) continue;
      const page = 0.9 * list.clientHeight;
      const distances: Partial<Record<string, number>> = {
        ArrowDown: 40,
        ArrowUp: -40,
        PageDown: page,
        PageUp: -page,
        ' ': shiftKey ? -page : page,
        End: list.scrollHeight,
        Home: -list.scrollHeight,
      };
      const top = distances[key];
      if (!top) continue;
      // Without this event, the catalog would keep the selected category marked instead of the one in view.
      list.dispatchEvent(new KeyboardEvent('keydown', { key }));
      list.scrollBy({ top, behavior: 'instant' });
    }
  }

  /**
   * Focuses the top overlay or the page if no element has the focus, for example because the focused button has
   * disappeared.
   */
  private restoreFocus() {
    const { activeElement, body } = document;
    if (activeElement && activeElement !== body && !activeElement.matches(pageContentSelector)) return;
    const container = this.top() ?? document.querySelector<HTMLElement>(pageContentSelector);
    const autofocusedElement = container?.querySelector<HTMLElement>(autofocusSelector);
    if (autofocusedElement) focusOn(autofocusedElement);
    else container?.focus({ preventScroll: true });
  }
}
