import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { isSquareInLists, listPicture } from '../../core/pictures';
import type { Product } from '../../core/records/product';
import { PictureComponent } from '../../ui/picture';
import { isOrderable } from '../availability/availability';
import type { CatalogContext } from '../catalog-context';
import { PriceViewComponent } from '../prices/price-view';
import { priceView } from '../prices/prices';
import { ProductOpener } from '../product-opener';
import { promotionsFor } from '../promotions';
import { previewFields } from '../shape-product';
import { BadgeListComponent } from './badge-list';
import { productBadges } from './badges';
import { ChoicePreviewComponent } from './choice-preview';
import { DescriptionComponent } from './description';
import { optionLines, maxDescriptionLines } from './row-text';

/**
 * Shows a product in a list. The picture is beside the text, overflows the row's lower edge, or is missing (`layout`).
 */
@Component({
  selector: 'app-product-items',
  imports: [
    BadgeListComponent,
    ChoicePreviewComponent,
    DescriptionComponent,
    PictureComponent,
    PriceViewComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class]': 'layout()',
    '[class.narrow]': 'narrow()',
    '[class.square]': 'isSquare()',
    '[class.wordy]': 'hasManyPrices()',
    '[class.unavailable]': '!isOrderable()',
    '[class.added_to_cart_border]': 'units()',
    '(click)': 'open()',
  },
  templateUrl: './product-row.html',
  styleUrl: './product-row.scss',
})
export class ProductRowComponent {
  readonly product = input.required<Product>();
  readonly context = input.required<CatalogContext>();
  /** Quantity of this product in the cart. */
  readonly units = input<number | undefined>(0);
  readonly narrow = input(false, { transform: booleanAttribute });

  protected readonly isOrderable = computed(() => isOrderable(this.product()));
  protected readonly badges = computed(() => productBadges(this.product(), this.context()));
  protected readonly promotions = computed(() => {
    const { product_id, promotions } = this.product();
    return promotionsFor([product_id], promotions, this.context().customerPromotions);
  });
  protected readonly prices = computed(() => priceView(this.product(), this.context().orderType));
  protected readonly picture = computed(() => listPicture(this.product().image, '4x3', this.context()));
  protected readonly isSquare = computed(() => isSquareInLists(this.product()));

  /** Short texts about the options, shown after the description. */
  protected readonly optionLines = computed(() => optionLines(this.product(), this.context().orderType));

  /**
   * True if the row lists more than two choices with prices. Considers the lists of all order types, so that the layout
   * stays the same when the order type changes.
   */
  protected readonly hasManyPrices = computed(() =>
    previewFields.some(field => (this.product()[field]?.choices?.length ?? 0) > 2),
  );

  protected readonly layout = computed(() => {
    const { store, group } = this.context();
    if (!this.product().image || group?.disableCatalogPhoto) return 'plain';
    return store?.design_settings?.overFlowImageDesign ? 'overflowing' : 'pictured';
  });

  /** Maximum number of description lines. A picture makes the row taller, so that more lines fit. */
  protected readonly descriptionLines = computed(() => {
    if (this.layout() === 'plain') return 2;
    if (!this.narrow()) return 4;
    return maxDescriptionLines(this.product(), this.context().orderType);
  });

  private readonly opener = inject(ProductOpener);

  protected open() {
    void this.opener.open(this.product());
  }
}
