import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DisableFinalPriceSetTriggerFinalPriceTimestamp } from '../core/store/cart';
import { injectState } from '../core/store/state';
import { cartIndex } from '../products/cart-lines/cart-lines';
import { injectCatalogContext } from '../products/catalog-context';
import { injectDialogs } from '../ui/dialogs';
import { DrawNear } from '../ui/draw-near';
import { CategoryItemComponent } from './category-item';
import { CategoryProductsComponent } from './category-products';
import { CategoryScrollDirective } from './category-scroll';
import { injectCategorySwipe } from './category-swipe';
import { CatalogDisclaimerButtonComponent } from './disclaimer';
import type { CatalogView } from './layout';
import { CatalogNav } from './nav';
import { NextCategoriesComponent } from './next-categories';
import { unavailableProducts } from './popups';
import { type Section, sectionOf } from './sections';

/** All categories with their products, one below the other, or the chosen one alone where the store wants that. */
@Component({
  selector: 'app-product-list',
  imports: [
    CatalogDisclaimerButtonComponent,
    CategoryItemComponent,
    CategoryProductsComponent,
    NextCategoriesComponent,
    TranslatePipe,
  ],
  providers: [DrawNear],
  hostDirectives: [CategoryScrollDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { id: 'scrollDiv', class: 'scrollHeight' },
  templateUrl: './product-list.html',
  styleUrl: './product-list.scss',
})
export class ProductListComponent {
  readonly view = input.required<CatalogView>();

  private readonly state = injectState();
  private readonly nav = inject(CatalogNav);
  private readonly dialogs = injectDialogs();
  private readonly lines = this.state.select(({ cart }) => cart.products);

  protected readonly narrow = computed(() => this.view() === 'mobileCatalog');
  protected readonly context = injectCatalogContext();
  protected readonly cart = computed(() => cartIndex(this.lines()));

  protected readonly sections = computed(() => {
    const { kind, store } = this.context();
    const categories = this.nav.categories() ?? [];
    const only = this.nav.single() && this.nav.current();
    return categories
      .filter(({ category_id }) => !only || category_id === only)
      .map(category => sectionOf(category, kind, store));
  });

  constructor() {
    injectCategorySwipe(() => this.view() !== 'browserCatalogLg');
    // What the cart costs also tells which offers are this customer's.
    this.state.dispatch(new DisableFinalPriceSetTriggerFinalPriceTimestamp(`${Date.now()}`));
  }

  protected openUnavailableProductsModal({ category, unavailable }: Section) {
    void this.dialogs.open(unavailableProducts, { category, products: unavailable });
  }
}
