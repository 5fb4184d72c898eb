import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ProductOption } from '../core/records/product';
import { onSwipe } from '../ui/swipe';

/** Shows the options of a product one at a time; the customer changes between them by dots or by swiping. */
@Component({
  selector: 'app-option-stepper',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div role="radiogroup" [attr.aria-label]="'product-details.steps' | translate">
      @for (option of options(); track option.option_id) {
        <input
          type="radio"
          name="option-step"
          [attr.aria-label]="option.title"
          [checked]="$index === step()"
          (change)="step.set($index)"
        />
      }
    </div>
    <ng-content />
  `,
  styles: `
    :host {
      display: grid;
      align-content: start;
      gap: var(--space-3);
      min-height: 240px;
    }

    div {
      display: flex;
      justify-content: center;
    }

    input {
      display: grid;
      place-items: center;
      flex: 0 1 44px;
      height: 44px;
      margin: 0;
      border-radius: var(--corner);
      appearance: none;
      cursor: pointer;
    }

    input::before {
      width: 12px;
      height: 12px;
      border: 2px solid var(--accent-text);
      border-radius: var(--round);
      content: '';
    }

    input:checked::before {
      background: var(--accent-text);
    }
  `,
})
export class OptionStepperComponent {
  readonly options = input.required<ProductOption[]>();
  /** Index of the current option. */
  readonly step = model.required<number>();

  constructor() {
    onSwipe(step => this.turn(step), {
      name: 'swipe-option-step',
      minDistance: 20,
      startDistance: 5,
      // In text fields, swiping selects text.
      canStart: ({ target }) => !(target as Element).closest('textarea'),
    });
  }

  private turn(step: 1 | -1) {
    const next = this.step() + step;
    if (next >= 0 && next < this.options().length) this.step.set(next);
  }
}
