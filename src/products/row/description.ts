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

/** Shows the first lines of a description, with a button to read more. */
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

    /* Leaves space for the button below the last line. */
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

    /* Enlarges the touch target. */
    button::after {
      position: absolute;
      inset: -14px -8px;
      content: '';
    }
  `,
})
export class DescriptionComponent {
  /** May contain HTML. */
  readonly description = input<string | null>();
  /** Short texts about the options, shown after the description. */
  readonly optionLines = input<readonly string[] | null>();
  readonly lines = input<2 | 3 | 4>(2);
  readonly noReadMoreButton = input(false, { transform: booleanAttribute });

  protected readonly text = computed(() =>
    [this.description(), ...(this.optionLines() ?? [])].filter(Boolean).join('<br>'),
  );
  /** Plain text skips the sanitizer, which is slow in long lists. */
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
      // `ResizeObserver` also reports once when it starts, so a new text of the same size is measured, too.
      const observer = new ResizeObserver(() => this.overflows.set(content.scrollHeight > content.clientHeight + 1));
      observer.observe(content);
      onCleanup(() => observer.disconnect());
    });
  }

  /** Shows the whole text. Stops the event, because a click on the surrounding row opens the product. */
  protected open(event: Event) {
    event.stopPropagation();
    this.isOpen.set(true);
    // Moves the focus to the text, since the button disappears.
    this.content()?.nativeElement.focus({ preventScroll: true });
  }
}
