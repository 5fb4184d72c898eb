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
import { pageContent } from './autofocus';
import { elementAt } from './element-at';

type End = 'start' | 'end';

/** A list that is drawn from its ends on, as far as somebody comes near. What is left in the middle is only measured. */
export class LazyList<T> {
  private readonly drawn = signal<Record<End, number>>({ start: 0, end: 0 });

  readonly start = computed(() => this.items().slice(0, this.drawn().start));
  readonly left = computed(() => Math.max(this.items().length - this.drawn().start - this.drawn().end, 0));
  readonly end = computed(() => this.items().slice(this.start().length + this.left()));

  constructor(private readonly items: Signal<readonly T[]>) {}

  draw(end: End, count: number) {
    this.drawn.update(drawn => ({ ...drawn, [end]: drawn[end] + count }));
  }
}

/**
 * How far beyond the visible part things are drawn, in pixels: while it moves, and while the customer reads. The
 * second takes in all of a usual menu, so that it can be searched and read aloud as a whole.
 */
const ahead = { moving: 1200, still: 30_000 };
/** How many may be drawn in one frame because they can be seen, and how long the others may take, in milliseconds. */
const most = 20;
const share = 4;

/** Keeps the place of what is left of a list. The component with the list gives it its height. */
@Directive({ selector: '[appUndrawn]', host: { class: 'undrawn', '[style.--left]': 'appUndrawn().left()' } })
export class UndrawnDirective {
  readonly appUndrawn = input.required<LazyList<unknown>>();
  private readonly view = inject(ChangeDetectorRef);

  constructor() {
    const near = inject(LazyRenderer);
    const place: Element = inject(ElementRef).nativeElement;
    near.add(place, this);
    inject(DestroyRef).onDestroy(() => near.remove(place));
  }

  /** Drawn within this call, so that the caller can measure how long it takes. */
  draw(end: End, count: number) {
    this.appUndrawn().draw(end, count);
    this.view.detectChanges();
  }
}

/**
 * For a component that scrolls, by itself or with its page: draws the lists in it a little ahead of the customer, so that no
 * scroll waits for them.
 */
@Injectable()
export class LazyRenderer {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  /** What scrolls. */
  private area = this.host;
  private readonly places = this.host.getElementsByClassName('undrawn');
  private readonly lists = new Map<Element, UndrawnDirective>();
  private pace: keyof typeof ahead = 'still';
  private frame = 0;

  constructor() {
    const owner = inject(DestroyRef);
    const resized = new ResizeObserver(() => this.look());
    afterNextRender(() => {
      const scrolls = getComputedStyle(this.host).overflowY !== 'visible';
      this.area = (!scrolls && this.host.closest<HTMLElement>(pageContent)) || this.host;
      resized.observe(this.area);
      const scrolled = fromEvent(this.area, 'scroll', { passive: true });
      merge(
        scrolled.pipe(map(() => 'moving' as const)),
        scrolled.pipe(
          debounceTime(200),
          map(() => 'still' as const),
        ),
      )
        .pipe(takeUntilDestroyed(owner))
        .subscribe(pace => {
          this.pace = pace;
          this.look();
        });
    });
    owner.onDestroy(() => {
      resized.disconnect();
      cancelAnimationFrame(this.frame);
    });
  }

  add(place: Element, list: UndrawnDirective) {
    this.lists.set(place, list);
    this.look();
  }

  remove(place: Element) {
    this.lists.delete(place);
  }

  private look() {
    this.frame ||= requestAnimationFrame(start => {
      this.frame = 0;
      const parts = this.near();
      for (const { list, end, visible } of parts) if (visible) this.draw(list, end, Math.min(visible, most));
      for (const { list, end, visible, near } of parts) {
        for (let left = near - visible; left > 0 && performance.now() - start < share; left--) this.draw(list, end, 1);
      }
      if (parts.length) this.look();
    });
  }

  /** Which lists have to go on at which end, and how far. */
  private near() {
    const { top, bottom } = this.area.getBoundingClientRect();
    const far = ahead[this.pace];
    const parts: { list: UndrawnDirective; end: End; visible: number; near: number }[] = [];
    for (let i = elementAt(this.places, top - far); i < this.places.length; i++) {
      const box = this.places[i].getBoundingClientRect();
      if (box.top > bottom + far) break;
      const list = this.lists.get(this.places[i]);
      const left = list?.appUndrawn().left();
      if (!list || !left) continue;

      // Only who has passed its beginning can come from its end.
      const [fromStart, fromEnd] = [bottom - box.top, box.top < top ? box.bottom - top : Infinity];
      const end = fromStart < fromEnd ? 'start' : 'end';
      const count = (height: number) => clamp(Math.ceil((height * left) / box.height), 0, left);
      const distance = Math.min(fromStart, fromEnd);
      parts.push({ list, end, visible: count(distance), near: count(distance + far) });
    }
    return parts;
  }

  /** What grows above the visible part must not push it away; not every browser sees to that. */
  private draw(list: UndrawnDirective, end: End, count: number) {
    if (end === 'start' || CSS.supports('overflow-anchor', 'auto')) return list.draw(end, count);
    const height = this.area.scrollHeight;
    list.draw(end, count);
    this.area.scrollTop += this.area.scrollHeight - height;
  }
}

/** For a part of a component, as in a popup. */
@Directive({ selector: '[appDrawNear]', providers: [LazyRenderer] })
export class DrawNearDirective {}
