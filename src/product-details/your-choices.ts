/*
 * Shows a heading and a summary of the options chosen for a product. The product passes through a
 * computed signal that applies `withoutEmptyParts` before the summary receives it, while the order
 * type goes there unchanged. Visibility depends on CSS alone: the host disappears while it
 * contains no `p` element, so the summary's markup decides whether the heading shows.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { OrderType } from '../core/records/delivery';
import type { Product } from '../core/records/product';
import { withoutEmptyParts } from '../products/options/counted-parts';
import { OptionSummaryComponent } from '../products/options/option-summary';

/** Lists the choices made so far; hidden while there are none. */
@Component({
  selector: 'app-last-step',
  imports: [OptionSummaryComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h3>{{ 'product-details.your-choices-in-product' | translate }}</h3>
    <app-option-summary [product]="productToSummarize()" [orderType]="orderType()" />
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
    }

    :host:not(:has(p)) {
      display: none;
    }
  `,
})
export class YourChoicesComponent {
  readonly product = input.required<Product>();
  readonly orderType = input.required<OrderType | null>();

  /**
   * Recomputed only after the `product` input receives a new value; changing the same object in
   * place wouldn't update the summary.
   */
  protected readonly productToSummarize = computed(() => withoutEmptyParts(this.product()));
}
