import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FormerPriceComponent } from '../../ui/former-price';
import { PointsWordPipe } from '../../ui/texts/points-word';
import type { PriceView } from './prices';

@Component({
  selector: 'app-price-view',
  imports: [FormerPriceComponent, PointsWordPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.unavailable]': 'unavailable()' },
  template: `
    @let price = prices();
    @if (price.override) {
      <b>{{ price.override }}</b>
    } @else {
      @if (price.former) {
        <s [formerPrice]="price.former"></s>
      }
      @if (price.current) {
        <span class="current">
          <b>{{ price.current }}</b>
          @if (price.points && !withoutPoints()) {
            <small>| {{ price.points }} {{ price.points | pointsWord | translate }}</small>
          }
        </span>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      font-variant-numeric: tabular-nums;
    }

    b {
      color: var(--accent-text);
      font-weight: 700;
    }

    s {
      margin-inline-end: 3px;
      color: var(--text-soft);
      font-size: var(--type-xs);
      white-space: nowrap;
    }

    /* Keeps the price and its points together if they don't fit beside the former price. */
    .current {
      display: inline-block;
    }

    small {
      margin-inline-start: 4px;
      color: var(--text-soft);
      font-size: var(--type-xs);
      font-weight: 600;
    }

    :host(.unavailable) .current {
      text-decoration: line-through;

      b {
        color: var(--text-soft);
      }
    }
  `,
})
export class PriceViewComponent {
  readonly prices = input.required<PriceView>();
  readonly unavailable = input(false, { transform: booleanAttribute });
  readonly withoutPoints = input(false, { transform: booleanAttribute });
}
