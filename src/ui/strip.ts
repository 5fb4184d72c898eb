import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  afterRenderEffect,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { IconComponent } from './icon';

/**
 * Row that scrolls sideways if its items don't fit: by touch, wheel and arrow keys, and by buttons for a mouse. Its
 * items are the elements in its content.
 */
@Component({
  selector: 'app-strip',
  imports: [IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(keydown.arrowLeft)': 'focusBeside($event, -1)', '(keydown.arrowRight)': 'focusBeside($event, 1)' },
  template: `
    <div #row class="row">
      <i #start></i>
      <ng-content />
      <i #end></i>
    </div>
    @if (moreBefore()) {
      <button type="button" class="icon-button" tabindex="-1" aria-hidden="true" (click)="scrollPage(-1)">
        <app-icon src="assets/icons/chevron-left.svg" />
      </button>
    }
    @if (moreAfter()) {
      <button type="button" class="icon-button after" tabindex="-1" aria-hidden="true" (click)="scrollPage(1)">
        <app-icon src="assets/icons/chevron-right.svg" />
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      min-width: 0;
    }

    .row {
      --gap: var(--strip-gap, var(--space-2));
      display: flex;
      position: relative;
      gap: var(--gap);
      /* Space for the focus ring and shadow of an item, which overflow would cut off. */
      margin-block: -8px;
      padding: 8px var(--strip-edge, 0);
      overflow: auto hidden;
      overscroll-behavior-x: contain;
      scroll-behavior: smooth;
      scroll-padding-inline: var(--space-12);
      scrollbar-width: none;
    }

    i {
      flex: none;
      width: 1px;
      margin-inline-end: calc(-1px - var(--gap));
    }

    i:last-child {
      margin-inline: calc(-1px - var(--gap)) 0;
    }

    button {
      display: none;
      position: absolute;
      top: calc(50% - 22px);
      left: var(--space-2);
      background: var(--surface);
      box-shadow: var(--shadow);
    }

    .after {
      right: var(--space-2);
      left: auto;
    }

    @media (hover: hover) and (pointer: fine) {
      button {
        display: grid;
      }
    }
  `,
})
export class StripComponent {
  /** Index of the item to keep in view. */
  readonly current = input<number | null>();

  protected readonly moreBefore = signal(false);
  protected readonly moreAfter = signal(false);

  private readonly row = viewChild.required<ElementRef<HTMLElement>>('row');
  private readonly startMarker = viewChild.required<ElementRef<HTMLElement>>('start');
  private readonly endMarker = viewChild.required<ElementRef<HTMLElement>>('end');
  private isPositioned = false;

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const hasMoreByMarker = new Map([
        [this.startMarker().nativeElement, this.moreBefore],
        [this.endMarker().nativeElement, this.moreAfter],
      ]);
      const root = this.row().nativeElement;
      const observer = new IntersectionObserver(
        entries => {
          for (const { target, isIntersecting } of entries)
            hasMoreByMarker.get(target as HTMLElement)?.set(!isIntersecting);
          if (this.isPositioned || !root.clientWidth) return;
          this.isPositioned = true;
          this.showCurrent('instant');
        },
        { root, rootMargin: '0px 2px' },
      );
      for (const marker of hasMoreByMarker.keys()) observer.observe(marker);
      destroyRef.onDestroy(() => observer.disconnect());
    });
    afterRenderEffect(() => {
      this.current();
      if (this.isPositioned) this.showCurrent();
    });
  }

  protected scrollPage(direction: 1 | -1) {
    const row = this.row().nativeElement;
    row.scrollBy({ left: direction * row.clientWidth * 0.8 });
  }

  protected focusBeside(event: Event, direction: 1 | -1) {
    const items = this.items();
    const nextItem = items[items.findIndex(item => item.contains(event.target as Node)) + direction];
    const focusable = nextItem?.matches('a, button, [tabindex]')
      ? nextItem
      : nextItem?.querySelector<HTMLElement>('a, button, [tabindex]');
    if (!focusable || (event.target as Element).matches('input, textarea')) return;
    event.preventDefault();
    focusable.focus();
  }

  private showCurrent(behavior: ScrollBehavior = 'auto') {
    const row = this.row().nativeElement;
    const item = this.items()[this.current() ?? -1];
    if (item) row.scrollTo({ left: item.offsetLeft - (row.clientWidth - item.offsetWidth) / 2, behavior });
  }

  private items() {
    return [...this.row().nativeElement.children].slice(1, -1) as HTMLElement[];
  }
}
