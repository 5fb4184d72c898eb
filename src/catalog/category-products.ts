import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { chunk } from 'es-toolkit';
import type { Product } from '../core/records/product';
import type { CartIndex } from '../products/cart-lines/cart-lines';
import type { CatalogContext } from '../products/catalog-context';
import type { Columns } from '../products/columns';
import { ProductTileComponent } from '../products/product-tile';
import { ProductRowComponent } from '../products/row/product-row';
import { LazyList, LazyPlaceholderDirective } from '../ui/lazy-list';
import { StripComponent } from '../ui/strip';
import { PictureSlideComponent } from './picture-slide';
import type { Design } from './sections';

/** Products of a category as rows, as cards or in a strip that scrolls sideways. */
@Component({
  selector: 'app-category-products',
  imports: [
    PictureSlideComponent,
    ProductRowComponent,
    ProductTileComponent,
    RouterLink,
    StripComponent,
    TranslatePipe,
    LazyPlaceholderDirective,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class]': 'design()',
    '[class.narrow]': 'columns().narrow',
    '[style.--columns]': 'columns().count',
  },
  templateUrl: './category-products.html',
  styleUrl: './category-products.scss',
})
export class CategoryProductsComponent {
  readonly products = input.required<Product[]>();
  readonly context = input.required<CatalogContext>();
  readonly cartIndex = input.required<CartIndex>();
  readonly design = input<Design>('rows');
  /** Number of columns, and whether the cards are small. */
  readonly columns = input<Columns>({ count: 1 });

  protected readonly isStrip = computed(() => this.design() === 'popular' || this.design() === 'picture');
  /**
   * Products, row by row. Only whole rows are rendered, so that each card stays in its column. A strip is a single row,
   * so all its products are rendered at once.
   */
  protected readonly list = new LazyList(
    computed(() => chunk(this.products(), this.isStrip() ? this.products().length || 1 : this.columns().count)),
  );
  protected readonly sides = ['start', 'end'] as const;
}
