import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { appIcon, listPicture } from '../core/pictures';
import type { CartProduct, Product } from '../core/records/product';
import { PictureComponent } from '../ui/picture';
import { withoutMarkup } from '../ui/texts/without-markup';
import type { CatalogContext } from './catalog-context';
import { PriceViewComponent } from './prices/price-view';
import { priceView } from './prices/prices';
import { ProductOpener } from './product-opener';
import { BadgeListComponent } from './row/badge-list';
import { cardBadges, sliderBadges } from './row/badges';
import { TileCartComponent } from './tile-cart';

interface Look {
  badges: typeof cardBadges;
  /** Shows the group's icon if the product has no picture. */
  showsGroupIcon?: boolean;
  /** Draws a frame around products that are in the cart. */
  framesCartItems?: boolean;
}

const looks = {
  /** For categories whose cards scroll sideways. */
  popular: { badges: sliderBadges },
  card: { badges: cardBadges },
  /** For products recommended in the cart. */
  recommended: { badges: cardBadges, showsGroupIcon: true, framesCartItems: true },
  /** With a button that adds the product to the cart. */
  market: { badges: cardBadges, showsGroupIcon: true, framesCartItems: true },
} satisfies Record<string, Look>;

export type TileLook = keyof typeof looks;

@Component({
  selector: 'app-product-tile',
  imports: [BadgeListComponent, PictureComponent, PriceViewComponent, TileCartComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class]': "look() === 'recommended' ? 'card' : look()",
    '[class.narrow]': 'narrow()',
    '[class.opens]': 'opensDetails()',
    '[class.added_to_cart_border]': 'lookSettings().framesCartItems && line()',
    '(click)': 'open()',
  },
  templateUrl: './product-tile.html',
  styleUrl: './product-tile.scss',
})
export class ProductTileComponent {
  readonly product = input.required<Product>();
  readonly context = input.required<CatalogContext>();
  readonly look = input.required<TileLook>();
  readonly narrow = input(false, { transform: booleanAttribute });
  /** First cart line with this product. */
  readonly line = input<CartProduct>();
  /** Quantity of this product in the cart. */
  readonly units = input<number | undefined>(0);

  protected readonly lookSettings = computed((): Look => looks[this.look()]);
  protected readonly badges = computed(() => this.lookSettings().badges(this.product(), this.context()));
  protected readonly prices = computed(() => priceView(this.product(), this.context().orderType));
  protected readonly picture = computed(() => listPicture(this.product().image, '4x3', this.context()));
  protected readonly icon = computed(() => appIcon(this.context().group));
  protected readonly showsGroupIcon = computed(
    () => this.lookSettings().showsGroupIcon && !this.context().group?.disableCatalogPhoto,
  );
  protected readonly description = computed(() => withoutMarkup(this.product().description ?? ''));

  /**
   * False for cards with the look "market" if there is nothing to choose. `num_of_options` is then at most 1, because
   * the field for comments counts as an option.
   */
  protected readonly opensDetails = computed(
    () => this.look() !== 'market' || (this.product().num_of_options ?? 0) > 1,
  );

  private readonly opener = inject(ProductOpener);

  protected open() {
    if (this.opensDetails()) void this.opener.open(this.product());
  }
}
