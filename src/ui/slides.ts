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

const loadControl = lazyOnce(() => import('swiper/element/bundle').then(({ register }) => register()));

/** Only numbers are read aloud: they are the same in every language. */
const a11y: SwiperOptions['a11y'] = {
  paginationBulletMessage: '{{index}}',
  firstSlideMessage: '',
  lastSlideMessage: '',
};

/**
 * Pictures that turn by themselves, each drawn by the template that stands in it. What turns them is loaded for the
 * first of them; until then, or without it, they are a row to scroll.
 */
@Component({
  selector: 'app-slides',
  imports: [NgTemplateOutlet],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(focusin)': 'stopAutoplay($event)' },
  template: `
    <!-- The slider reads its options when it is made, so new ones take a new slider. -->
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

      /* Small to the eye, not to the finger. */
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
      const autoplays = autoplay && !matchMedia('(prefers-reduced-motion: reduce)').matches;
      const autoplayOptions = { pauseOnMouseEnter: true, ...(typeof autoplay === 'object' && autoplay) };
      loadControl().then(
        () => {
          if (!container.isConnected) return;
          Object.assign(container, { a11y, ...options, autoplay: autoplays && autoplayOptions });
          container.initialize();
        },
        () => undefined,
      );
    });
  }

  /** The slides stop turning while somebody reads them by keyboard. */
  protected stopAutoplay({ target }: Event) {
    if ((target as Element).matches(':focus-visible')) this.container().nativeElement.swiper?.autoplay.stop();
  }
}
