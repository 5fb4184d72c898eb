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

type End = 'start' | 'end';

/**
 * List that is rendered from both ends, as far as the customer has scrolled. A placeholder in the middle takes the
 * space of the `remaining` items.
 */
export class LazyList<T> {
  private readonly rendered = signal<Record<End, number>>({ start: 0, end: 0 });

  readonly start = computed(() => this.items().slice(0, this.rendered().start));
  readonly remaining = computed(() => Math.max(this.items().length - this.rendered().start - this.rendered().end, 0));
  readonly end = computed(() => this.items().slice(this.start().length + this.remaining()));

  constructor(private readonly items: Signal<readonly T[]>) {}

  render(end: End, count: number) {
    this.rendered.update(counts => ({ ...counts, [end]: counts[end] + count }));
  }
}

/**
 * Distance in pixels around the visible part of the list within which items are rendered, while the list scrolls
 * (`moving`) or not (`still`). `still` covers a usual menu, so that the browser's search and screen readers find all of
 * its products.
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
  private readonly view = inject(ChangeDetectorRef);

  constructor() {
    const renderer = inject(LazyRenderer);
    const placeholder: Element = inject(ElementRef).nativeElement;
    renderer.add(placeholder, this);
    inject(DestroyRef).onDestroy(() => renderer.remove(placeholder));
  }

  /** Renders synchronously, so that the caller can measure the time. */
  render(end: End, count: number) {
    this.appLazyPlaceholder().render(end, count);
    this.view.detectChanges();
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
  private pace: keyof typeof renderDistance = 'still';
  private frame = 0;

  constructor() {
    const destroyRef = inject(DestroyRef);
    const resized = new ResizeObserver(() => this.scheduleRender());
    afterNextRender(() => {
      const scrolls = getComputedStyle(this.host).overflowY !== 'visible';
      this.scroller = (!scrolls && this.host.closest<HTMLElement>(pageContentSelector)) || this.host;
      resized.observe(this.scroller);
      const scrolled = fromEvent(this.scroller, 'scroll', { passive: true });
      merge(
        scrolled.pipe(map(() => 'moving' as const)),
        scrolled.pipe(
          debounceTime(200),
          map(() => 'still' as const),
        ),
      )
        .pipe(takeUntilDestroyed(destroyRef))
        .subscribe(pace => {
          this.pace = pace;
          this.scheduleRender();
        });
    });
    destroyRef.onDestroy(() => {
      resized.disconnect();
      cancelAnimationFrame(this.frame);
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
    this.frame ||= requestAnimationFrame(start => {
      this.frame = 0;
      const parts = this.listsToRender();
      for (const { list, end, visible } of parts) if (visible) this.render(list, end, Math.min(visible, maxPerFrame));
      for (const { list, end, visible, near: itemsNearby } of parts) {
        for (
          let remaining = itemsNearby - visible;
          remaining > 0 && performance.now() - start < frameBudget;
          remaining--
        )
          this.render(list, end, 1);
      }
      if (parts.length) this.scheduleRender();
    });
  }

  /** Returns the lists that need more items, with the end at which to render them and their number. */
  private listsToRender() {
    const { top, bottom } = this.scroller.getBoundingClientRect();
    const reach = renderDistance[this.pace];
    const parts: { list: LazyPlaceholderDirective; end: End; visible: number; near: number }[] = [];
    for (let i = elementIndexAt(this.placeholders, top - reach); i < this.placeholders.length; i++) {
      const box = this.placeholders[i].getBoundingClientRect();
      if (box.top > bottom + reach) break;
      const list = this.lists.get(this.placeholders[i]);
      const remaining = list?.appLazyPlaceholder().remaining();
      if (!list || !remaining) continue;

      // Renders from the end of a list only if its placeholder begins above the visible part.
      const [fromStart, fromEnd] = [bottom - box.top, box.top < top ? box.bottom - top : Infinity];
      const end = fromStart < fromEnd ? 'start' : 'end';
      const count = (height: number) => clamp(Math.ceil((height * remaining) / box.height), 0, remaining);
      const distance = Math.min(fromStart, fromEnd);
      parts.push({ list, end, visible: count(distance), near: count(distance + reach) });
    }
    return parts;
  }

  /** Renders items. Keeps the visible part in place if items are added above it, because not every browser does so. */
  private render(list: LazyPlaceholderDirective, end: End, count: number) {
    if (end === 'start' || CSS.supports('overflow-anchor', 'auto')) return list.render(end, count);
    const height = this.scroller.scrollHeight;
    list.render(end, count);
    this.scroller.scrollTop += this.scroller.scrollHeight - height;
  }
}

/** Gives an element its own `LazyRenderer` for the lazy lists inside it, for example in a popup. */
@Directive({ selector: '[appLazyRenderer]', providers: [LazyRenderer] })
export class LazyRendererDirective {}
