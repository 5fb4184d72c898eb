import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { OrderType } from '../../core/records/delivery';
import type { Product } from '../../core/records/product';
import { PointsWordPipe } from '../../ui/texts/points-word';
import { firstByOrderType } from '../prices/prices';

/** Lists the first choices of a product, such as sizes, with their prices. */
@Component({
  selector: 'app-choice-preview',
  imports: [PointsWordPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class.long]': 'longestTitle() > 8',
    '[style.--title.px]': 'longestTitle() * (longestTitle() > 7 ? 8 : 10)',
  },
  template: `
    @for (choice of choices(); track $index) {
      <span>{{ choice.title }}</span>
      <b>{{ choice.price }}</b>
      <small>
        @if (choice.points) {
          <i>| </i>{{ choice.points }} {{ choice.points | pointsWord | translate }}
        }
      </small>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(min-content, var(--title)) max-content auto;
      align-items: baseline;
      gap: 2px 6px;
      font-weight: 700;
      overflow-wrap: break-word;
    }

    :host(:empty) {
      display: none;
    }

    span {
      font-size: smaller;
      text-wrap: balance;
    }

    b {
      color: var(--accent-text);
      white-space: nowrap;
    }

    small {
      color: var(--text-soft);
      font-size: small;
      white-space: nowrap;
    }

    i {
      font-style: normal;
    }

    @media (width < 450px) {
      b {
        font-size: smaller;
      }

      small {
        font-size: x-small;
      }
    }

    @media (width < 360px) {
      :host(.long) small {
        grid-column: 1 / -1;
        line-height: 0.8;
        text-align: end;
      }

      :host(.long) i {
        display: none;
      }
    }

    @media (width <= 335px) {
      :host {
        grid-template-columns: minmax(min-content, var(--title)) auto;
      }

      :host small {
        display: none;
      }
    }
  `,
})
export class ChoicePreviewComponent {
  readonly product = input.required<Product>();
  readonly orderType = input.required<OrderType | null>();

  protected readonly choices = computed(() => {
    const preview = firstByOrderType(this.orderType(), suffix => {
      const choices = this.product()[`showOptionInDescriptionObject${suffix}`]?.choices;
      return choices?.length ? choices : undefined;
    });
    return preview?.slice(0, 3) ?? [];
  });

  /** Number of letters in the longest title, which sets the width of the first column. */
  protected readonly longestTitle = computed(() =>
    Math.max(0, ...this.choices().map(({ title = '' }) => title.length)),
  );
}
