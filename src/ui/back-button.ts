import { DOCUMENT, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { maxBy } from 'es-toolkit';
import { filter, fromEvent } from 'rxjs';
import { uuid } from '../core/uuid';
import { phone } from '../platform/phone';

type BackButton = CustomEvent<{ register(priority: number, handler: () => void): void }>;

/**
 * Answers the back button as long as the component lives, unless something lies above it:
 * pages listen with 100, what opens above them with more.
 */
export const onBackButton = (handler: () => void, priority = 100, wanted = () => true) =>
  fromEvent<BackButton>(document, 'ionBackButton')
    .pipe(filter(wanted), takeUntilDestroyed())
    .subscribe(({ detail }) => detail.register(priority, handler));

/** Has the one answer who listens with the highest priority. */
function pressBack() {
  const answers: { priority: number; handler: () => void }[] = [];
  const register = (priority: number, handler: () => void) => answers.push({ priority, handler });
  document.dispatchEvent(new CustomEvent('ionBackButton', { detail: { register } }));
  maxBy(answers, ({ priority }) => priority)?.handler();
}

/** What an entry of the history shows: one page, each time that it is opened, and so many layers above it. */
interface Place {
  page: string;
  layers: number;
}

const placeOf = (state: Partial<Place> | null): Place => ({ page: state?.page ?? uuid(), layers: state?.layers ?? 0 });

/**
 * Makes the browser's Back close what lies above the page, as the back button of a phone does, instead of leaving the
 * shop: each layer has a history entry of its own with the page's address. One that is closed by other means leaves its
 * entry behind, for the next layer, for the page that comes after, or until Back passes it; the app never steps back by
 * itself, which would end a reload or a way to the bank that has just begun. It has to listen before the router does.
 */
@Injectable({ providedIn: 'root' })
export class BackEntries {
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly history = this.window.history;
  private readonly layers = new Set<unknown>();
  private place = placeOf(this.history.state);

  constructor() {
    fromEvent(this.window.document, 'backbutton').pipe(takeUntilDestroyed()).subscribe(pressBack);
    if (phone()) return;
    fromEvent<PopStateEvent>(this.window, 'popstate')
      .pipe(takeUntilDestroyed())
      .subscribe(event => this.arrive(event));
  }

  /** Says that something lies above the page, or no longer does. */
  cover(layer: unknown, open: boolean) {
    if (phone() || open === this.layers.has(layer)) return;
    if (!open) return void this.layers.delete(layer);
    this.layers.add(layer);
    this.addEntries();
  }

  /** Marks the present entry, or one that shows another page: that one is no layer's any more. */
  mark(state: object | null, shows: 'this page' | 'another page' = 'this page') {
    if (shows === 'another page') {
      this.place = placeOf(null);
      this.coverAgain();
    }
    return { ...state, ...this.place };
  }

  /** What stays open, whatever is pressed or shown below it, needs its entry again. */
  private coverAgain() {
    setTimeout(() => this.addEntries(), 100);
  }

  private addEntries() {
    while (this.place.layers < this.layers.size) {
      this.place = { ...this.place, layers: this.place.layers + 1 };
      this.history.pushState(this.mark(this.history.state), '');
    }
  }

  private arrive(event: PopStateEvent) {
    const left = this.place;
    // Without a state it is an address that somebody has typed.
    this.place = placeOf(event.state);
    // The router hears of no step back through the entries of one page.
    if (this.place.page !== left.page || this.place.layers >= left.layers) return;
    event.stopImmediatePropagation();
    if (!this.layers.size) return this.history.back();
    pressBack();
    this.coverAgain();
  }
}
