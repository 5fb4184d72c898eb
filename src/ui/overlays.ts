import { DestroyRef, EnvironmentInjector, Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { OverlayEventDetail } from '@ionic/core/components';
import { delay, filter, firstValueFrom, fromEvent, merge, take, tap, timer } from 'rxjs';
import { injectState } from '../core/store/state';
import { covers, focusOn, focused, isHidden, pageContent, topCover } from './autofocus';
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
  passing?: boolean;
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
  private readonly lasting = inject(DestroyRef);
  private readonly state = injectState();
  private readonly shown = new Map<OverlayEntry['id'], OverlayEntry>();
  /** How many pieces of the app are on their way because the customer has tapped on something. */
  readonly awaited = signal(0);

  constructor() {
    fromEvent<BackButton>(document, 'ionBackButton')
      .pipe(takeUntilDestroyed())
      .subscribe(({ detail }) => {
        const top = this.top();
        // Pages listen with 100, so they rest while something lies above them.
        if (top) detail.register(200, () => this.leave(top));
      });
    fromEvent<KeyboardEvent>(document, 'keydown')
      .pipe(takeUntilDestroyed())
      .subscribe(event => {
        const top = event.key === 'Escape' ? this.top() : undefined;
        // Ionic 9: what a tap beside it closes, Escape closes by itself.
        if (top && !top.backdropDismiss) this.leave(top);
        // Ionic 9: in an alert's list, arrow keys lead from one choice to the next, but also scroll the list.
        const choosing = (event.target as Element).closest('ion-alert:has([role=radio])');
        if (choosing && event.key.startsWith('Arrow')) event.preventDefault();
      });

    // What one customer was asked is not for the next one to answer.
    this.state
      .watch(({ auth }) => auth.visits)
      .subscribe(visits =>
        [...this.shown.values()]
          .filter(one => !one.keepOnSignOut && one.visits !== visits)
          .forEach(one => this.end(one)),
      );

    const taps = inject(DoubleTapGuard);
    merge(fromEvent(document, 'willPresent'), fromEvent(document, 'willDismiss'))
      .pipe(
        // A sign of waiting changes nothing below it.
        filter(({ target }) => (target as Element).matches(`:is(${covers}):not(ion-loading)`)),
        takeUntilDestroyed(),
      )
      .subscribe(() => taps.block());

    const entries = inject(BackEntries);
    const changes = merge(fromEvent(document, 'didPresent'), fromEvent(document, 'didDismiss')).pipe(
      filter(({ target }) => (target as Element).matches(covers)),
      takeUntilDestroyed(),
    );
    // Back can't end the waiting for an answer.
    changes
      .pipe(filter(({ target }) => !(target as Element).matches('ion-loading')))
      .subscribe(({ target, type }) => entries.cover(target, type === 'didPresent'));
    // Ionic 9: an overlay gives the focus back itself as it closes, to what had it before.
    changes.pipe(delay(0)).subscribe(() => {
      if (!this.top()) this.uncover();
      this.keepFocus();
    });
  }

  /**
   * Answers when it has closed; with nothing when one of its kind is open, or its owner ended before it showed. Without
   * an owner it lasts as long as the app.
   */
  async show(one: OverlayEntry, create: () => Promise<Overlay | undefined>, owner = this.lasting) {
    const other = this.shown.get(one.id);
    if (owner.destroyed || (other && !other.isQueued)) return undefined;
    // The newest counts, and what a tap asks for comes before what opens by itself.
    if (other) this.end(other);
    one.visits = this.state.now(({ auth }) => auth.visits);
    this.shown.set(one.id, one);
    const disown = owner.onDestroy(() => this.end(one));
    try {
      if (one.whenIdle) await this.waitFor(one, one.whenIdle);
      const overlay = one.closed ? undefined : await (one.whenIdle ? create() : this.showWaiting(create()));
      // While it was loading, the customer may have opened something else.
      if (overlay && one.whenIdle) await this.waitFor(one, one.whenIdle, 0);
      if (one.closed) overlay?.remove();
      if (one.closed || !overlay) return undefined;
      one.overlay = overlay;
      const left = overlay.onDidDismiss();
      await overlay.present();
      return await left;
    } finally {
      disown();
      this.forget(one);
    }
  }

  /** Lets the customer see that their tap has been heard, should this take a while. */
  async showWaiting<T>(coming: Promise<T>): Promise<T> {
    this.awaited.update(count => count + 1);
    try {
      return await coming;
    } finally {
      this.awaited.update(count => count - 1);
    }
  }

  /** Until this is settled, something that the customer has asked for is about to open. */
  async expect(coming: Promise<unknown>) {
    const one: OverlayEntry = { id: Symbol('coming'), keepOnSignOut: true };
    this.shown.set(one.id, one);
    await coming.finally(() => this.forget(one));
  }

  close(kind: OverlayEntry['id']) {
    const one = this.shown.get(kind);
    if (one) this.end(one);
  }

  end(one: OverlayEntry, result?: unknown) {
    if (one.closed) return;
    one.closed = true;
    this.forget(one);
    void one.overlay?.dismiss(result);
  }

  /** Answers once nothing lies above a popup, or above the page, nor is about to; unless its owner has gone by then. */
  whenClear(owner: DestroyRef, place?: OverlayEntry) {
    return new Promise<void>(go =>
      timer(500, 500)
        .pipe(
          filter(() => this.isClear(place)),
          take(1),
          takeUntilDestroyed(owner),
        )
        .subscribe(() => go()),
    );
  }

  /** Nothing lies above a popup, or above the page, nor is about to. */
  isClear(place?: OverlayEntry): boolean {
    const comes = ({ overlay, isQueued: waits, passing }: OverlayEntry) =>
      (!overlay || isHidden(overlay)) && !waits && !passing;
    // The side menu has the page rest.
    const isMenuOpen = !!document.querySelector('main[inert]');
    return !isMenuOpen && this.top() === place?.overlay && ![...this.shown.values()].some(comes);
  }

  private async waitFor(one: OverlayEntry, isWanted: () => boolean, patience = 500) {
    one.isQueued = true;
    const turn = timer(patience, 500).pipe(
      filter(() => !!one.closed || this.isClear(one.parent)),
      // From now on it is about to open, and the next one waits for it.
      tap(() => (one.isQueued = false)),
    );
    await firstValueFrom(turn);
    if (!isWanted()) this.end(one);
  }

  private forget(one: OverlayEntry) {
    if (this.shown.get(one.id) !== one) return;
    this.shown.delete(one.id);
    // What is said on leaving has yet to show, and stays.
    const said = [...this.shown.values()].filter(
      ({ parent: place, passing, overlay }) => place === one && passing && overlay,
    );
    said.forEach(other => this.end(other));
  }

  /** The open alert with a field: what is said meanwhile speaks of it. */
  form() {
    const top = this.top();
    if (!top?.matches('ion-alert:has(input, textarea)')) return undefined;
    return [...this.shown.values()].find(({ overlay }) => overlay === top);
  }

  /** Also what a control such as a select has opened. */
  top() {
    return topCover<Overlay>();
  }

  private leave(top: Overlay) {
    const one = [...this.shown.values()].find(({ overlay }) => overlay === top);
    if (one ? !one.persistent : top.backdropDismiss) void top.dismiss(undefined, 'cancel');
  }

  /**
   * Ionic 9: the last overlay to close shows the page to screen readers again, and lets it scroll, but of two that
   * close at once neither counts as the last.
   */
  private uncover() {
    document.getElementById('ion-view-container-root')?.removeAttribute('aria-hidden');
    document.body.classList.remove('backdrop-no-scroll');
  }

  /** The button that opened a popup may be gone when it closes. */
  private keepFocus() {
    const { activeElement, body } = document;
    if (activeElement && activeElement !== body && !activeElement.matches(pageContent)) return;
    const place = this.top() ?? document.querySelector<HTMLElement>(pageContent);
    const wanted = place?.querySelector<HTMLElement>(focused);
    if (wanted) focusOn(wanted);
    else place?.focus({ preventScroll: true });
  }
}
