import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  booleanAttribute,
  computed,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MarkupPipe } from '../../ui/texts/markup';

/** The description of a product or a category, cut to a few lines until the customer asks for more. */
@Component({
  selector: 'app-description',
  imports: [MarkupPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.--lines]': 'lines()', '[class.cut]': '!isOpen()', '[class.more]': 'showsReadMore()' },
  template: `
    @if (hasMarkup()) {
      <div #content tabindex="-1" [innerHTML]="text() | markup"></div>
    } @else if (text()) {
      <div #content tabindex="-1">{{ text() }}</div>
    }
    @if (showsReadMore()) {
      <button type="button" (click)="open($event)">{{ 'catalog.description.read-more' | translate }}</button>
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      line-height: 1rem;
    }

    :host(:empty) {
      display: none;
    }

    :host(.cut) div {
      display: -webkit-box;
      overflow: hidden;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: var(--lines);
    }

    /* Room for the button, which hangs from the last line. */
    :host(.more) {
      padding-bottom: 0.875rem;
    }

    button {
      position: absolute;
      right: 0;
      bottom: 0;
      padding: 0 0 0 var(--space-2);
      border: 0;
      background: none;
      color: var(--text);
      font-size: 0.75rem;
      font-weight: 600;
      line-height: 0.875rem;
      cursor: pointer;
    }

    /* Small to the eye, not to the finger. */
    button::after {
      position: absolute;
      inset: -14px -8px;
      content: '';
    }
  `,
})
export class DescriptionComponent {
  /** May hold markup. */
  readonly description = input<string | null>();
  /** Short lines that follow the description. */
  readonly optionLines = input<readonly string[] | null>();
  readonly lines = input<2 | 3 | 4>(2);
  readonly noReadMoreButton = input(false, { transform: booleanAttribute });

  protected readonly text = computed(() =>
    [this.description(), ...(this.optionLines() ?? [])].filter(Boolean).join('<br>'),
  );
  /** Plain text is spared the sanitizer, which costs long lists dear. */
  protected readonly hasMarkup = computed(() => /[<&]/.test(this.text()));
  protected readonly isOpen = linkedSignal({ source: this.text, computation: () => false });
  protected readonly showsReadMore = computed(() => this.overflows() && !this.isOpen() && !this.noReadMoreButton());

  private readonly overflows = signal(false);
  private readonly content = viewChild<ElementRef<HTMLElement>>('content');

  constructor() {
    afterRenderEffect(onCleanup => {
      this.text();
      const content = this.content()?.nativeElement;
      if (!content) return;
      // It also answers once for a new text of the same size.
      const observer = new ResizeObserver(() => this.overflows.set(content.scrollHeight > content.clientHeight + 1));
      observer.observe(content);
      onCleanup(() => observer.disconnect());
    });
  }

  /** The row or card that holds the description must not open. */
  protected open(event: Event) {
    event.stopPropagation();
    this.isOpen.set(true);
    // The button goes; the text that it has opened is next.
    this.content()?.nativeElement.focus({ preventScroll: true });
  }
}
