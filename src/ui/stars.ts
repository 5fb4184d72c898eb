import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, model } from '@angular/core';
import { IconComponent } from './icon';

let groupCount = 0;

/** Rating with up to five stars, which the customer can set if `editable` is true. */
@Component({
  selector: 'app-stars',
  imports: [IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[attr.role]': 'editable() ? "radiogroup" : "img"',
    '[attr.aria-label]': 'editable() ? name() : stars() + " / 5"',
  },
  template: `
    @for (icon of icons(); track $index; let i = $index) {
      @if (editable()) {
        <label>
          <input
            type="radio"
            class="heard"
            [name]="group"
            [checked]="stars() === i + 1"
            [attr.aria-label]="i + 1 + ' / 5'"
            (change)="stars.set(i + 1)"
          />
          <app-icon [src]="icon" />
        </label>
      } @else {
        <app-icon [src]="icon" />
      }
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      position: relative;
      color: var(--accent-text);
      font-size: 32px;
    }

    label {
      display: grid;
      place-items: center;
      min-width: 44px;
      min-height: 44px;
      border-radius: var(--corner);
      cursor: pointer;

      &:has(:focus-visible) {
        outline: 2px solid var(--accent-text);
      }
    }
  `,
})
export class StarsComponent {
  /** Number of stars; an average is rounded to halves. */
  readonly stars = model(0);
  readonly editable = input(false, { transform: booleanAttribute });
  /** Name of what is rated, for screen readers. */
  readonly name = input('');

  protected readonly group = `stars-${++groupCount}`;
  protected readonly icons = computed(() =>
    [1, 2, 3, 4, 5].map(star => {
      const missingPart = star - Math.round(Number(this.stars()) * 2) / 2;
      return `assets/icons/star${missingPart <= 0 ? '-filled' : missingPart < 1 ? '-half' : ''}.svg`;
    }),
  );
}
