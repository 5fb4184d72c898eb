import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { DisableFinalPriceSetTriggerFinalPriceTimestamp } from '../core/store/cart';
import { selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { cartIndex } from '../products/cart-lines/cart-lines';
import { injectCatalogContext } from '../products/catalog-context';
import { type Columns, gridColumns } from '../products/columns';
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
import { type Design, type Section, sectionOf } from './sections';

/** All categories with their products, one below the other, or the chosen one alone where the store wants that. */
@Component({
  selector: 'app-product-list',
  imports: [
    CatalogDisclaimerButtonComponent,
    CategoryItemComponent,
    CategoryProductsComponent,
    IonIcon,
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

  private readonly customerPromotions = this.state.select(state => state.customerPromotions.customerPromotions);
  private readonly width = this.state.select(selectWindowWidth);
  private readonly allMarket = this.state.select(({ catalog }) => !!catalog.allCategoriesMarketCardsDesign);

  protected readonly narrow = computed(() => this.view() === 'mobileCatalog');
  protected readonly wide = computed(() => this.view() === 'browserCatalogLg');
  protected readonly context = injectCatalogContext();
  protected readonly cart = computed(() => cartIndex(this.lines()));
  protected readonly busy = this.state.select(({ disableFinalPrice }) => disableFinalPrice.disableFinalPrice);

  protected readonly columns = computed((): Record<Design, Columns> => {
    const hiddenCart = this.allMarket() && !!this.context().store?.design_settings?.quenvoHideCartCatalog;
    const around = { hiddenCart, grouped: !!this.nav.groups()?.length };
    const columns = (design: 'cards' | 'market') =>
      gridColumns(`${this.wide() ? 'wide' : 'narrow'} ${design}`, this.width() ?? 0, around);
    const one = { count: 1 };
    return { rows: one, slider: one, pictures: one, cards: columns('cards'), market: columns('market') };
  });

  protected readonly sections = computed(() => {
    const { kind, store } = this.context();
    const context = { kind, store, customerPromotions: this.customerPromotions(), wide: this.wide() };
    const categories = this.nav.categories() ?? [];
    const only = this.nav.single() && this.nav.current();
    return categories
      .filter(({ category_id }) => !only || category_id === only)
      .map(category => sectionOf(category, context));
  });

  /** Explains the mark that products carry. */
  protected readonly frozen = computed(() =>
    this.sections().some(({ category }) => [category, ...(category.products ?? [])].some(({ tags }) => tags?.frozen)),
  );

  constructor() {
    injectCategorySwipe(() => this.view() !== 'browserCatalogLg');
    // What the cart costs also tells which offers are this customer's.
    this.state.dispatch(new DisableFinalPriceSetTriggerFinalPriceTimestamp(`${Date.now()}`));
  }

  protected openUnavailableProductsModal({ category, design = 'rows', unavailable }: Section) {
    void this.dialogs.open(unavailableProducts, { category, design, products: unavailable });
  }
}
