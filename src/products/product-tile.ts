import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { appIcon, productPicture } from '../core/pictures';
import type { CartProduct, Product } from '../core/records/product';
import { PictureComponent } from '../ui/picture';
import { withoutMarkup } from '../ui/texts/without-markup';
import type { CatalogContext } from './catalog-context';
import { PriceViewComponent } from './prices/price-view';
import { priceView } from './prices/prices';
import { ProductOpener } from './product-opener';
import { BadgeListComponent } from './row/badge-list';
import { cardBadges, popularBadges } from './row/badges';
import { TileCartComponent } from './tile-cart';

interface Look {
  badges: typeof cardBadges;
  /** Products without a picture have the icon of the group in its place. */
  showsGroupIcon?: boolean;
  /** A frame tells that the product is in the cart. */
  framesCartItems?: boolean;
}

const looks = {
  /** In a category that slides. */
  popular: { badges: popularBadges },
  card: { badges: cardBadges },
  /** A card beside those of other categories, offered to go with the cart. */
  recommended: { badges: cardBadges, showsGroupIcon: true, framesCartItems: true },
  /** As in a shop: with its own way into the cart. */
  market: { badges: cardBadges, showsGroupIcon: true, framesCartItems: true },
} satisfies Record<string, Look>;

export type TileLook = keyof typeof looks;

/** One product as a card. */
@Component({
  selector: 'app-product-tile',
  imports: [BadgeListComponent, PictureComponent, PriceViewComponent, TileCartComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class]': "look() === 'recommended' ? 'card' : look()",
    '[class.narrow]': 'narrow()',
    '[class.opens]': 'opens()',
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
  /** The first line of the cart that holds it. */
  readonly line = input<CartProduct>();
  /** How many of it are in the cart. */
  readonly units = input<number | undefined>(0);

  protected readonly lookSettings = computed((): Look => looks[this.look()]);
  protected readonly badges = computed(() => this.lookSettings().badges(this.product(), this.context()));
  protected readonly prices = computed(() => priceView(this.product(), this.context().orderType));
  protected readonly picture = computed(() => productPicture(this.product().image, '4x3', this.context()));
  protected readonly icon = computed(() => appIcon(this.context().group));
  protected readonly showsGroupIcon = computed(
    () => this.lookSettings().showsGroupIcon && !this.context().group?.disableCatalogPhoto,
  );
  protected readonly description = computed(() => withoutMarkup(this.product().description ?? ''));

  /** What goes into the cart as it is has no more to show. */
  protected readonly opens = computed(() => this.look() !== 'market' || (this.product().num_of_options ?? 0) > 1);

  private readonly opener = inject(ProductOpener);

  protected open() {
    if (this.opens()) void this.opener.open(this.product());
  }
}
