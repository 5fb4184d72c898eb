import { DOCUMENT, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent } from 'rxjs';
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

const depthOf = (entry: { layers?: number } | null) => entry?.layers ?? 0;

/**
 * Makes the browser's Back close what lies above the page, as the back button of a phone does, instead of leaving the
 * shop: each layer has a history entry of its own with the page's address. It has to listen before the router does.
 */
@Injectable({ providedIn: 'root' })
export class BackEntries {
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly history = this.window.history;
  private readonly layers = new Set<unknown>();
  /** How many layers the present entry stands for. */
  private depth = depthOf(this.history.state);
  /** The app itself goes back, since layers were closed by other means. */
  private returning = false;
  private addressStays = false;
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    if (phone()) return;
    fromEvent<PopStateEvent>(this.window, 'popstate')
      .pipe(takeUntilDestroyed())
      .subscribe(event => this.arrive(event));
    // A page that has changed above the entry below stays.
    fromEvent<HashChangeEvent>(this.window, 'hashchange')
      .pipe(
        filter(() => this.addressStays),
        takeUntilDestroyed(),
      )
      .subscribe(({ oldURL }) => this.history.replaceState(this.history.state, '', oldURL));
    // Going back would stop a reload under way.
    fromEvent(this.window, 'beforeunload')
      .pipe(takeUntilDestroyed())
      .subscribe(() => clearTimeout(this.timer));
    // A reload has closed what lay above the page.
    if (this.depth) this.adjustSoon();
  }

  /** Says that something lies above the page, or no longer does. */
  cover(layer: unknown, open: boolean) {
    if (phone() || open === this.layers.has(layer)) return;
    if (open) this.layers.add(layer);
    else this.layers.delete(layer);
    this.adjustSoon();
  }

  /** Marks an entry with the layers that it stands for; that of a new page stands for none. */
  mark(state: object | null, depth = this.depth) {
    this.depth = depth;
    return { ...state, layers: depth };
  }

  private arrive(event: PopStateEvent) {
    const { depth, returning } = this;
    this.depth = depthOf(event.state);
    this.returning = false;
    this.adjustSoon();
    // Without a state it is an address that somebody has typed.
    this.addressStays = returning || (!!event.state && this.depth < depth);
    if (!this.addressStays) return;
    event.stopImmediatePropagation();
    const pressed = !returning && this.layers.size > this.depth;
    if (pressed) this.window.document.dispatchEvent(new Event('backbutton'));
  }

  /** One popup often follows another. */
  private adjustSoon() {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.adjust(), 50);
  }

  private adjust() {
    if (this.returning) return;
    if (this.depth > this.layers.size) {
      this.returning = true;
      this.history.go(this.layers.size - this.depth);
    }
    while (this.depth < this.layers.size) {
      this.history.replaceState(this.mark(this.history.state), '');
      this.history.pushState(this.mark(this.history.state, this.depth + 1), '');
    }
  }
}
