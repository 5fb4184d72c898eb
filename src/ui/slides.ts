import { NgTemplateOutlet } from '@angular/common';
import {
  CUSTOM_ELEMENTS_SCHEMA,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  TemplateRef,
  afterRenderEffect,
  contentChild,
  input,
  viewChild,
} from '@angular/core';
import type { SwiperContainer } from 'swiper/element';
import type { SwiperOptions } from 'swiper/types';
import { lazyOnce } from './lazy-load';

const loadSwiper = lazyOnce(() => import('swiper/element/bundle').then(({ register }) => register()));

/** Texts for screen readers: only numbers, which need no translation. */
const a11y: SwiperOptions['a11y'] = {
  paginationBulletMessage: '{{index}}',
  firstSlideMessage: '',
  lastSlideMessage: '',
};

/**
 * Carousel that advances by itself and renders each item with the given template. Its library is loaded on first use.
 * Until then, or if loading fails, the items are a scrollable row.
 */
@Component({
  selector: 'app-slides',
  imports: [NgTemplateOutlet],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(focusin)': 'stopAutoplay($event)' },
  template: `
    <!-- The carousel reads its options only when it is created, so changed options create a new one. -->
    @for (options of [options()]; track options) {
      <swiper-container #container init="false" [class.auto]="options.slidesPerView === 'auto'">
        @for (item of items(); track item) {
          <swiper-slide>
            <ng-container [ngTemplateOutlet]="slide()" [ngTemplateOutletContext]="{ $implicit: item, index: $index }" />
          </swiper-slide>
        }
      </swiper-container>
    }
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
    }

    swiper-container {
      --swiper-theme-color: var(--accent-text);
      --swiper-pagination-bullet-inactive-color: var(--text);
      --swiper-pagination-bullet-inactive-opacity: 0.35;
      --swiper-pagination-bottom: 0;
      height: 100%;

      /* Enlarges the touch target of the dots, not the dots. */
      &::part(bullet),
      &::part(bullet-active) {
        margin: 0;
        padding: 8px;
        background-clip: content-box;
      }

      &:not(:defined) {
        display: flex;
        overflow: auto hidden;
        scrollbar-width: none;
      }
    }

    swiper-slide {
      flex: none;
      width: 100%;

      .auto & {
        width: auto;
      }
    }
  `,
})
export class SlidesComponent<T> {
  readonly items = input.required<readonly T[]>();
  readonly options = input<SwiperOptions>({});

  protected readonly slide = contentChild.required(TemplateRef);
  private readonly container = viewChild.required<ElementRef<SwiperContainer>>('container');

  constructor() {
    afterRenderEffect(() => {
      const container = this.container().nativeElement;
      const { autoplay, ...options } = this.options();
      const canAutoplay = autoplay && !matchMedia('(prefers-reduced-motion: reduce)').matches;
      const autoplayOptions = { pauseOnMouseEnter: true, ...(typeof autoplay === 'object' && autoplay) };
      loadSwiper().then(
        () => {
          if (!container.isConnected) return;
          Object.assign(container, { a11y, ...options, autoplay: canAutoplay && autoplayOptions });
          container.initialize();
        },
        () => undefined,
      );
    });
  }

  /** Stops the automatic advance when a slide gets the focus by keyboard, so that the slide can be read. */
  protected stopAutoplay({ target }: Event) {
    if ((target as Element).matches(':focus-visible')) this.container().nativeElement.swiper?.autoplay.stop();
  }
}
