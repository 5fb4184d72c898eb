import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, output } from '@angular/core';
import type { Product } from '../../core/records/product';
import { isOrderable } from '../../products/availability/availability';
import type { CatalogContext } from '../../products/catalog-context';
import { PriceViewComponent } from '../../products/prices/price-view';
import { priceView } from '../../products/prices/prices';
import { promotionsFor } from '../../products/promotions';
import { BadgeListComponent } from '../../products/row/badge-list';
import { productBadges } from '../../products/row/badges';
import { ChoicePreviewComponent } from '../../products/row/choice-preview';
import { DescriptionComponent } from '../../products/row/description';
import { optionLines, maxDescriptionLines } from '../../products/row/row-text';
import { IconComponent } from '../../ui/icon';

/** Service with description, price and duration. */
@Component({
  selector: 'app-reservation-product-item',
  imports: [BadgeListComponent, ChoicePreviewComponent, DescriptionComponent, IconComponent, PriceViewComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class.unavailable]': '!isOrderable()',
    '[class.added_to_cart_border]': 'isInCart()',
    '[class.busy]': 'busy()',
    '(click)': 'busy() || chosen.emit()',
  },
  template: `
    @let service = product();
    <div>
      <h3>
        <button type="button" [disabled]="busy()">{{ service.name }}</button>
      </h3>
      <app-description [description]="service.description" [optionLines]="optionLines()" [lines]="maxLines()" />
      <app-choice-preview [product]="service" [orderType]="context().orderType" />
      @for (promotion of promotions(); track $index) {
        <p class="promotion">{{ promotion.description }}</p>
      }
      @if (badges().length) {
        <app-badges [badges]="badges()" />
      }
    </div>
    <div class="price">
      <app-price-view [prices]="prices()" [unavailable]="!isOrderable()" />
      @if (service.service_duration_min; as minutes) {
        <span>
          <app-icon src="assets/icons/clock.svg" />
          {{ minutes }}'
        </span>
      }
    </div>
  `,
  styleUrl: './product-item.scss',
})
export class ReservationProductItemComponent {
  readonly product = input.required<Product>();
  readonly context = input.required<CatalogContext>();
  readonly isInCart = input(false, { transform: booleanAttribute });
  /** True while a service is being booked, so that no other one can be chosen. */
  readonly busy = input(false, { transform: booleanAttribute });
  readonly chosen = output();

  protected readonly isOrderable = computed(() => isOrderable(this.product()));
  protected readonly badges = computed(() => productBadges(this.product(), this.context()));
  protected readonly promotions = computed(() => {
    const { product_id, promotions } = this.product();
    return promotionsFor([product_id], promotions, this.context().customerPromotions);
  });
  protected readonly prices = computed(() => priceView(this.product(), this.context().orderType));
  protected readonly optionLines = computed(() => optionLines(this.product(), this.context().orderType));
  protected readonly maxLines = computed(() => maxDescriptionLines(this.product(), this.context().orderType));
}
