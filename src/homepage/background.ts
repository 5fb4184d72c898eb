import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { interval, takeWhile } from 'rxjs';

/** Slideshow behind the page. Shows each picture once; after that, only the arrow keys change the picture. */
@Component({
  selector: 'app-home-background',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(document:keydown.arrowLeft)': 'move(-1)', '(document:keydown.arrowRight)': 'move(1)' },
  template: `
    <div>
      @for (slide of slides(); track slide) {
        <!-- Loads the next picture while the current one is visible. -->
        @if ($index <= furthestIndex() + 1) {
          <img
            alt=""
            decoding="async"
            [src]="slide"
            [class.shown]="$index === currentIndex() && loadedSlides().includes(slide)"
            (load)="loadedSlides.set([...loadedSlides(), slide])"
          />
        }
      }
    </div>
    @if (showsDots() && slides().length > 1) {
      <p>
        @for (slide of slides(); track slide) {
          <i [class.current]="$index === currentIndex()"></i>
        }
      </p>
    }
  `,
  styles: `
    :host,
    div,
    img {
      position: absolute;
      inset: 0;
    }

    /* Text in front of the pictures needs this brightness, even before the first picture has loaded. */
    div {
      background: var(--page);
      filter: brightness(var(--homepageBrightnessSlider));
    }

    img {
      width: 100%;
      height: 100%;
      object-fit: cover;
      opacity: 0;
      transition: opacity 1s;
    }

    .shown {
      opacity: 1;
    }

    p {
      display: flex;
      position: absolute;
      inset: calc(25px + var(--ion-safe-area-top, 0px)) 0 auto;
      gap: var(--space-2);
      justify-content: center;
    }

    i {
      width: 8px;
      height: 8px;
      border-radius: var(--round);
      background: white;
      opacity: 0.4;
    }

    .current {
      opacity: 1;
    }
  `,
})
export class HomeBackgroundComponent {
  readonly slides = input.required<string[]>();
  readonly showsDots = input(false);

  private readonly position = signal(0);
  protected readonly currentIndex = computed(() => this.position() % this.slides().length);
  protected readonly furthestIndex = signal(0);
  protected readonly loadedSlides = signal<string[]>([]);

  constructor() {
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    interval(7000)
      .pipe(
        takeWhile(() => this.position() < this.slides().length),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.move(1));
  }

  protected move(step: 1 | -1) {
    this.position.update(position => position + step + this.slides().length);
    this.furthestIndex.update(furthest => Math.max(furthest, this.currentIndex()));
  }
}
