import {
  DestroyRef,
  Directive,
  ElementRef,
  EmbeddedViewRef,
  Injectable,
  OnDestroy,
  OnInit,
  TemplateRef,
  ViewContainerRef,
  inject,
  input,
} from '@angular/core';

/** How far beyond the visible part things are drawn, in pixels. */
const ahead = 1200;
/** What drawing may take of a frame, in milliseconds; the rest of it belongs to the scrolling. */
const share = 4;

/** Provided by a component that scrolls, it decides when the things marked with `*appNear` in it are drawn. */
@Injectable()
export class DrawNear {
  private readonly area: HTMLElement = inject(ElementRef).nativeElement;
  private readonly places = new Map<Element, DrawNearDirective>();
  private readonly near = new Set<DrawNearDirective>();
  private readonly observer = new IntersectionObserver(entries => this.sort(entries), {
    root: this.area,
    rootMargin: `${ahead}px 0px`,
  });
  private frame = 0;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.observer.disconnect();
      cancelAnimationFrame(this.frame);
    });
  }

  watch(place: Element, thing: DrawNearDirective) {
    this.places.set(place, thing);
    this.observer.observe(place);
  }

  forget(place: Element, thing: DrawNearDirective) {
    this.places.delete(place);
    this.near.delete(thing);
    this.observer.unobserve(place);
  }

  /** What the customer looks at is drawn at once, what is near as soon as there is time. */
  private sort(entries: IntersectionObserverEntry[]) {
    const { top, bottom } = this.area.getBoundingClientRect();
    for (const { target, isIntersecting, boundingClientRect: box } of entries) {
      const thing = this.places.get(target);
      if (!thing) continue;
      if (!isIntersecting) this.near.delete(thing);
      else if (box.bottom > top && box.top < bottom) thing.draw();
      else this.near.add(thing);
    }
    this.drawOn();
  }

  private drawOn() {
    if (!this.near.size || this.frame) return;
    this.frame = requestAnimationFrame(start => {
      this.frame = 0;
      for (const thing of this.near) {
        thing.draw();
        if (performance.now() - start > share) break;
      }
      this.drawOn();
    });
  }
}

/**
 * `*appNear="place"` draws an element once it comes near; until then the template keeps its place.
 * So a list of a thousand opens as fast as one of ten.
 */
@Directive({ selector: '[appNear]' })
export class DrawNearDirective implements OnInit, OnDestroy {
  /** One element, as large as what it stands for. */
  readonly appNear = input.required<TemplateRef<unknown>>();

  private readonly thing = inject(TemplateRef);
  private readonly container = inject(ViewContainerRef);
  private readonly near = inject(DrawNear);
  private place?: EmbeddedViewRef<unknown>;

  ngOnInit() {
    this.place = this.container.createEmbeddedView(this.appNear());
    this.near.watch(this.place.rootNodes[0], this);
  }

  ngOnDestroy() {
    if (this.place) this.near.forget(this.place.rootNodes[0], this);
  }

  draw() {
    this.ngOnDestroy();
    this.place?.destroy();
    this.place = undefined;
    this.container.createEmbeddedView(this.thing).detectChanges();
  }
}
