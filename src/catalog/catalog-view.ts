import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { CompleteOrderButtonComponent } from './complete-order-button';
import type { CatalogView } from './layout';
import { CatalogNav } from './nav';
import { ProductListComponent } from './product-list';
import { SearchButtonComponent } from './search-button';
import { SideCartPlaceComponent } from './side-cart-place';
import { SideImageComponent } from './side-image';
import { VerticalCategoriesComponent } from './vertical-categories';
import { VerticalHyperCategoriesComponent } from './vertical-hyper-categories';

/** Product list. In wide windows, it is between the menu and the cart; in medium windows, it is beside the cart. */
@Component({
  selector: 'app-catalog-view',
  imports: [
    SearchButtonComponent,
    CompleteOrderButtonComponent,
    ProductListComponent,
    SideCartPlaceComponent,
    SideImageComponent,
    VerticalCategoriesComponent,
    VerticalHyperCategoriesComponent,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class]': 'view()', '[class.hidden-cart]': 'isCartHidden()' },
  templateUrl: './catalog-view.html',
  styleUrl: './catalog-view.scss',
})
export class CatalogViewComponent {
  readonly view = input.required<CatalogView>();
  /** True if the page has a bar with its title. */
  readonly hasBar = input(false, { transform: booleanAttribute });

  protected readonly nav = inject(CatalogNav);
  private readonly state = injectState();
  private readonly width = this.state.select(selectWindowWidth);
  private readonly lines = this.state.select(({ cart }) => cart.products);
  protected readonly isCartHidden = computed(() => !!this.state.currentStore()?.design_settings?.quenvoHideCartCatalog);
  /** True if the page has a tab bar below the list. Once the cart has products, a checkout bar replaces it. */
  protected readonly hasTabBar = computed(() => !!this.state.group()?.design_settings?.menuFooterTabs);
  /**
   * True if the bar below the list has a search button. The checkout bar always has one, the tab bar only in windows
   * wider than 330 pixels.
   */
  protected readonly isSearchBelow = computed(
    () => this.hasTabBar() && ((this.width() ?? 0) > 330 || !!this.lines()?.length),
  );
  protected readonly showsCheckout = computed(() => !!this.lines()?.length && !this.hasTabBar());
}
