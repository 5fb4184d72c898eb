import {
  ChangeDetectorRef,
  DestroyRef,
  Directive,
  ElementRef,
  Injectable,
  Signal,
  afterNextRender,
  computed,
  inject,
  input,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { clamp } from 'es-toolkit';
import { debounceTime, fromEvent, map, merge } from 'rxjs';
import { pageContentSelector } from './autofocus';
import { elementIndexAt } from './element-index-at';

type ListEnd = 'start' | 'end';

/**
 * List that renders its items when the customer scrolls near them, beginning at both ends. A placeholder in the middle
 * takes the space of the `remaining` items.
 */
export class LazyList<T> {
  private readonly renderedCounts = signal<Record<ListEnd, number>>({ start: 0, end: 0 });

  readonly start = computed(() => this.items().slice(0, this.renderedCounts().start));
  readonly remaining = computed(() =>
    Math.max(this.items().length - this.renderedCounts().start - this.renderedCounts().end, 0),
  );
  readonly end = computed(() => this.items().slice(this.start().length + this.remaining()));

  constructor(private readonly items: Signal<readonly T[]>) {}

  render(end: ListEnd, count: number) {
    this.renderedCounts.update(counts => ({ ...counts, [end]: counts[end] + count }));
  }
}

/**
 * Number of pixels that are rendered above and below the visible part of a list: `moving` while the customer scrolls,
 * otherwise `still`. `still` is enough for a whole menu of usual length, so that the browser's search and screen
 * readers find all products.
 */
const renderDistance = { moving: 1200, still: 30_000 };
/** Maximum number of visible items that a list renders in one frame. */
const maxPerFrame = 20;
/** Milliseconds after which a frame renders no further items outside the visible part. */
const frameBudget = 4;

/**
 * Takes the space of the items that aren't rendered yet. The component with the list calculates the height from the
 * number of these items, `--left`.
 */
@Directive({
  selector: '[appLazyPlaceholder]',
  host: { class: 'lazy-placeholder', '[style.--left]': 'appLazyPlaceholder().remaining()' },
})
export class LazyPlaceholderDirective {
  readonly appLazyPlaceholder = input.required<LazyList<unknown>>();
  private readonly changeDetector = inject(ChangeDetectorRef);

  constructor() {
    const renderer = inject(LazyRenderer);
    const placeholder: Element = inject(ElementRef).nativeElement;
    renderer.add(placeholder, this);
    inject(DestroyRef).onDestroy(() => renderer.remove(placeholder));
  }

  /** Renders synchronously, so that the caller can measure the time. */
  render(end: ListEnd, count: number) {
    this.appLazyPlaceholder().render(end, count);
    this.changeDetector.detectChanges();
  }
}

/** Renders the lists in a component before they scroll into view. The component scrolls by itself or with its page. */
@Injectable()
export class LazyRenderer {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  /** Element that scrolls: the component or its page. */
  private scroller = this.host;
  private readonly placeholders = this.host.getElementsByClassName('lazy-placeholder');
  private readonly lists = new Map<Element, LazyPlaceholderDirective>();
  private scrollState: keyof typeof renderDistance = 'still';
  private frameRequest = 0;

  constructor() {
    const destroyRef = inject(DestroyRef);
    const resizeObserver = new ResizeObserver(() => this.scheduleRender());
    afterNextRender(() => {
      const isScrollable = getComputedStyle(this.host).overflowY !== 'visible';
      this.scroller = (!isScrollable && this.host.closest<HTMLElement>(pageContentSelector)) || this.host;
      resizeObserver.observe(this.scroller);
      const scrollEvents = fromEvent(this.scroller, 'scroll', { passive: true });
      merge(
        scrollEvents.pipe(map(() => 'moving' as const)),
        scrollEvents.pipe(
          debounceTime(200),
          map(() => 'still' as const),
        ),
      )
        .pipe(takeUntilDestroyed(destroyRef))
        .subscribe(scrollState => {
          this.scrollState = scrollState;
          this.scheduleRender();
        });
    });
    destroyRef.onDestroy(() => {
      resizeObserver.disconnect();
      cancelAnimationFrame(this.frameRequest);
    });
  }

  add(placeholder: Element, list: LazyPlaceholderDirective) {
    this.lists.set(placeholder, list);
    this.scheduleRender();
  }

  remove(placeholder: Element) {
    this.lists.delete(placeholder);
  }

  private scheduleRender() {
    this.frameRequest ||= requestAnimationFrame(frameStart => {
      this.frameRequest = 0;
      const pendingLists = this.listsToRender();
      for (const { list, end, visibleCount } of pendingLists)
        if (visibleCount) this.render(list, end, Math.min(visibleCount, maxPerFrame));
      for (const { list, end, visibleCount, nearbyCount } of pendingLists) {
        for (
          let remaining = nearbyCount - visibleCount;
          remaining > 0 && performance.now() - frameStart < frameBudget;
          remaining--
        )
          this.render(list, end, 1);
      }
      if (pendingLists.length) this.scheduleRender();
    });
  }

  /**
   * Finds the lists near the visible part that lack items. For each list, returns the number of missing items, and the
   * `end` of the list at which to add them.
   */
  private listsToRender() {
    const { top, bottom } = this.scroller.getBoundingClientRect();
    const margin = renderDistance[this.scrollState];
    const pendingLists: { list: LazyPlaceholderDirective; end: ListEnd; visibleCount: number; nearbyCount: number }[] =
      [];
    for (let i = elementIndexAt(this.placeholders, top - margin); i < this.placeholders.length; i++) {
      const rect = this.placeholders[i].getBoundingClientRect();
      if (rect.top > bottom + margin) break;
      const list = this.lists.get(this.placeholders[i]);
      const remaining = list?.appLazyPlaceholder().remaining();
      if (!list || !remaining) continue;

      // Chooses the end from which fewer items fill the visible part. Unless the placeholder begins above the visible
      // part, this is always the start.
      const [fromStart, fromEnd] = [bottom - rect.top, rect.top < top ? rect.bottom - top : Infinity];
      const end = fromStart < fromEnd ? 'start' : 'end';
      const countItems = (height: number) => clamp(Math.ceil((height * remaining) / rect.height), 0, remaining);
      const distance = Math.min(fromStart, fromEnd);
      pendingLists.push({ list, end, visibleCount: countItems(distance), nearbyCount: countItems(distance + margin) });
    }
    return pendingLists;
  }

  /**
   * Renders items. In some browsers, items added above the visible part would push it down, so this function scrolls by
   * the added height.
   */
  private render(list: LazyPlaceholderDirective, end: ListEnd, count: number) {
    if (end === 'start' || CSS.supports('overflow-anchor', 'auto')) return list.render(end, count);
    const height = this.scroller.scrollHeight;
    list.render(end, count);
    this.scroller.scrollTop += this.scroller.scrollHeight - height;
  }
}

/** Gives an element its own `LazyRenderer` for the lazy lists inside it, for example in a popup. */
@Directive({ selector: '[appLazyRenderer]', providers: [LazyRenderer] })
export class LazyRendererDirective {}
