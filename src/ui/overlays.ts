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

/** What all controls that open above the page have in common. */
export interface Overlay extends HTMLElement {
  backdropDismiss?: boolean;
  present(): Promise<void>;
  dismiss(data?: unknown, role?: string): Promise<boolean>;
  onDidDismiss(): Promise<OverlayEventDetail>;
}

export interface OverlayEntry {
  id: string | symbol;
  /** Neither the back button nor Escape closes it. */
  persistent?: boolean;
  /** Asks and shows nothing that is one customer's: it stays when they leave. */
  keepOnSignOut?: boolean;
  /** Comes by itself: it waits until nothing lies above its place, and tells then whether it is still wanted. */
  whenIdle?: () => boolean;
  isQueued?: boolean;
  /** The popup that opens it, if it is not the page. */
  parent?: OverlayEntry;
  /** An alert or a short message: what comes by itself doesn't wait for it to open. */
  isTransient?: boolean;
  overlay?: Overlay;
  closed?: boolean;
  /** Of how many customers it knows that they have left. */
  visits?: number;
}

type BackButton = CustomEvent<{ register(priority: number, handler: () => void): void }>;

/** Opens only one overlay of a kind at a time. Back and Escape close the topmost. */
@Injectable({ providedIn: 'root' })
export class Overlays {
  readonly app = inject(EnvironmentInjector);
  private readonly appLifetime = inject(DestroyRef);
  private readonly state = injectState();
  private readonly entries = new Map<OverlayEntry['id'], OverlayEntry>();
  /** How many pieces of the app are on their way because the customer has tapped on something. */
  readonly awaited = signal(0);

  constructor() {
    fromEvent<BackButton>(document, 'ionBackButton')
      .pipe(takeUntilDestroyed())
      .subscribe(({ detail }) => {
        const top = this.top();
        // Pages listen with 100, so they rest while something lies above them.
        if (top) detail.register(200, () => this.cancel(top));
      });
    fromEvent<KeyboardEvent>(document, 'keydown')
      .pipe(takeUntilDestroyed())
      .subscribe(event => {
        const top = event.key === 'Escape' ? this.top() : undefined;
        // Ionic 9: what a tap beside it closes, Escape closes by itself.
        if (top && !top.backdropDismiss) this.cancel(top);
        // Ionic 9: in an alert's list, arrow keys lead from one choice to the next, but also scroll the list.
        const isAlertList = (event.target as Element).closest('ion-alert:has([role=radio])');
        if (isAlertList && event.key.startsWith('Arrow')) event.preventDefault();
      });

    // What one customer was asked is not for the next one to answer.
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
        // A sign of waiting changes nothing below it.
        filter(({ target }) => (target as Element).matches(`:is(${overlaySelector}):not(ion-loading)`)),
        takeUntilDestroyed(),
      )
      .subscribe(() => doubleTapGuard.block());

    const backEntries = inject(BackEntries);
    const changes = merge(fromEvent(document, 'didPresent'), fromEvent(document, 'didDismiss')).pipe(
      filter(({ target }) => (target as Element).matches(overlaySelector)),
      takeUntilDestroyed(),
    );
    // Back can't end the waiting for an answer.
    changes
      .pipe(filter(({ target }) => !(target as Element).matches('ion-loading')))
      .subscribe(({ target, type }) => backEntries.setLayer(target, type === 'didPresent'));
    // Ionic 9: an overlay gives the focus back itself as it closes, to what had it before.
    changes.pipe(delay(0)).subscribe(() => {
      if (!this.top()) this.restorePage();
      this.restoreFocus();
    });
  }

  /**
   * Answers when it has closed; with nothing when one of its kind is open, or its owner ended before it showed. Without
   * an owner it lasts as long as the app.
   */
  async show(entry: OverlayEntry, create: () => Promise<Overlay | undefined>, owner = this.appLifetime) {
    const existing = this.entries.get(entry.id);
    if (owner.destroyed || (existing && !existing.isQueued)) return undefined;
    // The newest counts, and what a tap asks for comes before what opens by itself.
    if (existing) this.end(existing);
    entry.visits = this.state.now(({ auth }) => auth.visits);
    this.entries.set(entry.id, entry);
    const stopWatchingOwner = owner.onDestroy(() => this.end(entry));
    try {
      if (entry.whenIdle) await this.waitUntilIdle(entry, entry.whenIdle);
      const overlay = entry.closed
        ? undefined
        : await (entry.whenIdle ? create() : this.withLoadingIndicator(create()));
      // While it was loading, the customer may have opened something else.
      if (overlay && entry.whenIdle) await this.waitUntilIdle(entry, entry.whenIdle, 0);
      if (entry.closed) overlay?.remove();
      if (entry.closed || !overlay) return undefined;
      entry.overlay = overlay;
      const dismissed = overlay.onDidDismiss();
      await overlay.present();
      return await dismissed;
    } finally {
      stopWatchingOwner();
      this.removeEntry(entry);
    }
  }

  /** Lets the customer see that their tap has been heard, should this take a while. */
  async withLoadingIndicator<T>(promise: Promise<T>): Promise<T> {
    this.awaited.update(count => count + 1);
    try {
      return await promise;
    } finally {
      this.awaited.update(count => count - 1);
    }
  }

  /** Until this is settled, something that the customer has asked for is about to open. */
  async holdBackUntil(promise: Promise<unknown>) {
    const entry: OverlayEntry = { id: Symbol('coming'), keepOnSignOut: true };
    this.entries.set(entry.id, entry);
    await promise.finally(() => this.removeEntry(entry));
  }

  close(kind: OverlayEntry['id']) {
    const entry = this.entries.get(kind);
    if (entry) this.end(entry);
  }

  end(entry: OverlayEntry, result?: unknown) {
    if (entry.closed) return;
    entry.closed = true;
    this.removeEntry(entry);
    void entry.overlay?.dismiss(result);
  }

  /** Answers once nothing lies above a popup, or above the page, nor is about to; unless its owner has gone by then. */
  whenNothingOpen(owner: DestroyRef, parent?: OverlayEntry) {
    return new Promise<void>(resolve =>
      timer(500, 500)
        .pipe(
          filter(() => this.isNothingOpen(parent)),
          take(1),
          takeUntilDestroyed(owner),
        )
        .subscribe(() => resolve()),
    );
  }

  /** Nothing lies above a popup, or above the page, nor is about to. */
  isNothingOpen(parent?: OverlayEntry): boolean {
    const isOpening = ({ overlay, isQueued, isTransient }: OverlayEntry) =>
      (!overlay || isOverlayHidden(overlay)) && !isQueued && !isTransient;
    // The side menu has the page rest.
    const isMenuOpen = !!document.querySelector('main[inert]');
    return !isMenuOpen && this.top() === parent?.overlay && ![...this.entries.values()].some(isOpening);
  }

  private async waitUntilIdle(entry: OverlayEntry, isWanted: () => boolean, initialDelay = 500) {
    entry.isQueued = true;
    const idle = timer(initialDelay, 500).pipe(
      filter(() => !!entry.closed || this.isNothingOpen(entry.parent)),
      // From now on it is about to open, and the next one waits for it.
      tap(() => (entry.isQueued = false)),
    );
    await firstValueFrom(idle);
    if (!isWanted()) this.end(entry);
  }

  private removeEntry(entry: OverlayEntry) {
    if (this.entries.get(entry.id) !== entry) return;
    this.entries.delete(entry.id);
    // What is said on leaving has yet to show, and stays.
    const toasts = [...this.entries.values()].filter(
      ({ parent, isTransient, overlay }) => parent === entry && isTransient && overlay,
    );
    toasts.forEach(toast => this.end(toast));
  }

  /** The open alert with a field: what is said meanwhile speaks of it. */
  alertWithInput() {
    const top = this.top();
    if (!top?.matches('ion-alert:has(input, textarea)')) return undefined;
    return [...this.entries.values()].find(({ overlay }) => overlay === top);
  }

  /** Also what a control such as a select has opened. */
  top() {
    return topOverlay<Overlay>();
  }

  private cancel(top: Overlay) {
    const entry = [...this.entries.values()].find(({ overlay }) => overlay === top);
    if (entry ? !entry.persistent : top.backdropDismiss) void top.dismiss(undefined, 'cancel');
  }

  /**
   * Ionic 9: the last overlay to close shows the page to screen readers again, and lets it scroll, but of two that
   * close at once neither counts as the last.
   */
  private restorePage() {
    document.getElementById('ion-view-container-root')?.removeAttribute('aria-hidden');
    document.body.classList.remove('backdrop-no-scroll');
  }

  /** The button that opened a popup may be gone when it closes. */
  private restoreFocus() {
    const { activeElement, body } = document;
    if (activeElement && activeElement !== body && !activeElement.matches(pageContentSelector)) return;
    const container = this.top() ?? document.querySelector<HTMLElement>(pageContentSelector);
    const autofocused = container?.querySelector<HTMLElement>(autofocusSelector);
    if (autofocused) focusOn(autofocused);
    else container?.focus({ preventScroll: true });
  }
}
