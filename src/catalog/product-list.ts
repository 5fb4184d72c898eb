import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { recalculatePrice } from '../core/store/cart';
import { injectState } from '../core/store/state';
import { cartIndex } from '../products/cart-lines/cart-lines';
import { injectCatalogContext } from '../products/catalog-context';
import { IconComponent } from '../ui/icon';
import { LazyRenderer } from '../ui/lazy-list';
import { injectCardColumns } from './card-columns';
import { CategoryItemComponent } from './category-item';
import { CategoryProductsComponent } from './category-products';
import { CategoryScrollDirective } from './category-scroll';
import { injectCategorySwipe } from './category-swipe';
import { CatalogDisclaimerButtonComponent } from './disclaimer';
import { FavouritesListComponent } from './favourites-list';
import type { CatalogView } from './layout';
import { CatalogNav } from './nav';
import { NextCategoriesComponent } from './next-categories';
import { NoLayoutShiftDirective } from './no-layout-shift';
import { PreviousOrdersSliderComponent } from './previous-orders';
import { SectionEndComponent } from './section-end';
import { sectionOf } from './sections';

/** All categories with their products, or only the selected one if the store shows one at a time. */
@Component({
  selector: 'app-product-list',
  imports: [
    CatalogDisclaimerButtonComponent,
    CategoryItemComponent,
    CategoryProductsComponent,
    FavouritesListComponent,
    IconComponent,
    NoLayoutShiftDirective,
    NextCategoriesComponent,
    PreviousOrdersSliderComponent,
    SectionEndComponent,
    TranslatePipe,
  ],
  providers: [LazyRenderer],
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
  private readonly lines = this.state.select(({ cart }) => cart.products);

  protected readonly isNarrow = computed(() => this.view() === 'mobileCatalog');
  protected readonly isWide = computed(() => this.view() === 'browserCatalogLg');
  protected readonly context = injectCatalogContext();
  protected readonly cartIndex = computed(() => cartIndex(this.lines()));

  protected readonly columns = injectCardColumns(this.view);

  /** True for customers at the beginning of the menu, where they see their earlier orders and favourites. */
  protected readonly showsPersonalProducts = computed(() => {
    const user = this.state.user();
    const [firstHyperCategory, firstCategory] = [this.nav.hyperCategories()?.[0], this.nav.categories()?.[0]];
    const isPastStart =
      (firstHyperCategory && firstHyperCategory.hyper_category_id !== this.nav.currentHyperCategoryId()) ||
      (this.nav.showsOneCategory() && firstCategory?.category_id !== this.nav.currentCategoryId());
    return !!user && !user.only_dinein && !isPastStart;
  });

  protected readonly sections = computed(() => {
    const context = { ...this.context(), hasMenuBeside: this.isWide() };
    return this.nav.visibleCategories().map(category => sectionOf(category, context));
  });

  /** True if the list contains frozen products. A note below the list then explains their snowflake icon. */
  protected readonly hasFrozenProducts = computed(() =>
    this.sections().some(({ category }) => [category, ...(category.products ?? [])].some(({ tags }) => tags?.frozen)),
  );

  constructor() {
    injectCategorySwipe(() => this.view() !== 'browserCatalogLg');
    // Requests the price, because its response also contains the customer's own promotions.
    this.state.dispatch(recalculatePrice());
  }
}
