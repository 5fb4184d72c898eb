import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from './icon';

/** Minus and plus buttons around a quantity. The parent component updates the quantity on `stepped`. */
@Component({
  selector: 'app-quantity',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    role: 'group',
    '[attr.aria-label]': 'name()',
    '[class.solid]': 'solid()',
    '[class.compact]': 'compact()',
    '[class.measured]': '!!unit() && countedBy() == null',
  },
  template: `
    @if (!fixed()) {
      <button
        type="button"
        class="icon-button"
        [disabled]="minusDisabled()"
        [attr.aria-label]="'ui.decrease' | translate"
        (click)="press($event, 'decrease')"
      >
        <app-icon src="assets/icons/minus.svg" />
      </button>
    }
    <ng-content>
      <output>{{ text() }}</output>
    </ng-content>
    @if (!fixed()) {
      <button
        type="button"
        class="icon-button"
        [disabled]="plusDisabled()"
        [attr.aria-label]="'ui.increase' | translate"
        (click)="press($event, 'increase')"
      >
        <app-icon src="assets/icons/plus.svg" />
      </button>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      color: var(--text);
      font-weight: 600;
      font-variant-numeric: tabular-nums;
    }

    output {
      min-width: 32px;
      padding: var(--space-1) var(--space-2);
      border-radius: var(--round);
      background: var(--soft);
      font-size: var(--type-s);
      text-align: center;
      white-space: nowrap;
    }

    .icon-button {
      font-size: 20px;
    }

    :host(.measured) output {
      min-width: 70px;
    }

    :host(.compact) output {
      font-size: var(--type-xs);
    }

    :host(.compact.measured) output {
      min-width: 50px;
    }

    :host(.solid) {
      output {
        background: var(--accent);
        color: var(--accent-contrast);
      }

      .icon-button {
        /* The visible disc is smaller than the touch target. */
        border: 6px solid transparent;
        background: var(--accent) padding-box;
        color: var(--accent-contrast);

        &:active {
          filter: brightness(0.85);
        }
      }
    }
  `,
})
export class QuantityComponent {
  /** Name of what is counted, for screen readers. */
  readonly name = input<string>();
  readonly quantity = input.required<number | string>();
  readonly unit = input<string | null>();
  /** Size of a step. If set, the component shows the number of steps: 3 for the quantity 750 with steps of 250. */
  readonly countedBy = input<number | string | null>();
  readonly minusDisabled = input(false, { transform: booleanAttribute });
  readonly plusDisabled = input(false, { transform: booleanAttribute });
  /** Hides the buttons. */
  readonly fixed = input(false, { transform: booleanAttribute });
  readonly compact = input(false, { transform: booleanAttribute });
  /** Fills the buttons with the accent colour, for cards. */
  readonly solid = input(false, { transform: booleanAttribute });

  readonly stepped = output<'decrease' | 'increase'>();

  protected readonly text = computed(() => {
    const step = this.countedBy();
    if (step != null) return Math.round(+this.quantity() / (+step || 1));
    return [this.quantity(), this.unit()].filter(part => part || part === 0).join(' ');
  });

  /** Emits the change. Stops the click, because a surrounding row or card would open. */
  protected press(event: Event, direction: 'decrease' | 'increase') {
    event.stopPropagation();
    this.stepped.emit(direction);
  }
}
