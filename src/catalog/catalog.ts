import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { map } from 'rxjs';
import { showRecommendations } from '../cart/lines/show-recommendations';
import { selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { PageComponent } from '../frame/page';
import { SideMenu } from '../frame/side-menu';
import { InfoMessageBoard } from '../ordering/info-messages/info-message-board';
import { InfoMessageCardComponent } from '../ordering/info-messages/info-message-card';
import { newAddressPopup, notValidAddressPopup, selectStorePopup, selectStoreImagePopup } from '../ordering/popups';
import { injectDialogs } from '../ui/dialogs';
import { Spinner } from '../ui/spinner';
import { SwipeHintComponent } from '../ui/swipe-hint';
import { injectBackdrop } from './backdrop';
import { CartIconComponent } from './cart-icon';
import { CatalogTitleComponent, type TitleContent } from './catalog-title';
import { CatalogViewComponent } from './catalog-view';
import { CategoryBarComponent } from './category-bar';
import { CompanyChoiceComponent } from './company-choice';
import { remindOfCoupons } from './coupon-reminder';
import { HyperCategoriesSelectionComponent } from './hyper-categories-selection';
import { ListScroll } from './list-scroll';
import { CatalogLoader } from './loader';
import { MenuFooterTabsCompleteOrderComponent } from './menu-footer-tabs-complete-order';
import { CatalogNav } from './nav';
import { NoticesComponent } from './notices';
import { injectPageLayout } from './page-layout';
import { CatalogProblemComponent } from './problem';
import { reportVisit } from './report-visit';
import { SearchButtonComponent } from './search-button';
import { injectStoreFromUrl } from './store-from-url';

/** Page with the current store's catalog. */
@Component({
  selector: 'app-catalog',
  imports: [
    CartIconComponent,
    CatalogProblemComponent,
    SearchButtonComponent,
    CatalogTitleComponent,
    CatalogViewComponent,
    CategoryBarComponent,
    CompanyChoiceComponent,
    HyperCategoriesSelectionComponent,
    InfoMessageCardComponent,
    MenuFooterTabsCompleteOrderComponent,
    NoticesComponent,
    PageComponent,
    Spinner,
    SwipeHintComponent,
  ],
  providers: [CatalogLoader, ListScroll],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class.pictured]': 'backdrop()',
    '[class.own-ground]': 'backdrop()',
    '[style.--ink]': 'backdrop()?.textColour',
    '[style.--ground]': 'backdrop()?.surfaceColour',
  },
  templateUrl: './catalog.html',
  styleUrl: './catalog.scss',
})
export class CatalogPage {
  protected readonly nav = inject(CatalogNav);
  protected readonly loader = inject(CatalogLoader);
  protected readonly layout = injectPageLayout();
  protected readonly backdrop = injectBackdrop();
  protected readonly messages = new InfoMessageBoard('catalog');

  private readonly state = injectState();
  private readonly router = inject(Router);
  private readonly sideMenu = inject(SideMenu);
  private readonly hidesBottomBar = toSignal(inject(ListScroll).pipe(map(position => position.hidesBottomBar)), {
    requireSync: true,
  });
  private readonly store = this.state.currentStore;
  private readonly width = this.state.select(state => selectWindowWidth(state) ?? 0);
  private readonly hasSeveralStores = this.state.select(({ stores }) => (stores.stores?.length ?? 0) > 1);
  private readonly isCartEmpty = this.state.select(({ cart }) => !cart.products?.length);

  protected readonly isWide = computed(() => this.layout().view === 'browserCatalogLg');
  protected readonly isNarrow = computed(() => this.layout().view === 'mobileCatalog');
  protected readonly isCartHidden = computed(() => !!this.store()?.design_settings?.quenvoHideCartCatalog);

  private readonly hasStoreButtons = computed(
    () => !!this.state.group()?.store_change_catalog_buttons && this.hasSeveralStores(),
  );
  /** True if the store's products depend on the customer's company. */
  private readonly dependsOnCompany = computed(
    () => !!this.store()?.vatBasedCustomerProductsActive && !!this.state.user(),
  );

  /**
   * True if the page has a top bar. While the side menu is beside the page, the bar is only needed for the cart button
   * or the buttons to change the store.
   */
  protected readonly hasBar = computed(
    () => this.isCartHidden() || this.hasStoreButtons() || !this.sideMenu.isBeside(),
  );
  protected readonly titleContent = computed((): TitleContent => {
    if (this.store()?.virtual_store_change_hyper_categories_buttons) return 'hyper-categories';
    if (this.hasStoreButtons()) return 'stores';
    return this.dependsOnCompany() ? 'company' : 'name';
  });
  /** True if an empty catalog shows a button to select another company, because the top bar has none. */
  protected readonly offersCompanies = computed(
    () => this.dependsOnCompany() && !(this.hasBar() && this.titleContent() === 'company'),
  );

  protected readonly navigationBars = computed(() => {
    if (this.isWide() || this.loader.problem()) return [];
    if (!this.nav.hyperCategories()?.length) return ['categories'];
    if (this.nav.showsOneCategory()) return ['hyper-category-chooser', 'categories'];
    return [this.store()?.virtual_store_change_hyper_categories_buttons ? 'categories' : 'hyper-categories'];
  });

  /**
   * True while the tab bar is visible. It hides when the customer scrolls down, unless the list shows one category at a
   * time. Once the cart has products, the checkout bar replaces it.
   */
  protected readonly showsTabs = computed(
    () => this.isCartEmpty() && (this.nav.showsOneCategory() || !this.hidesBottomBar()),
  );
  protected readonly hasCheckoutBar = computed(
    () => this.state.group()?.design_settings?.menuFooterTabs && this.width() < 900,
  );

  constructor() {
    injectStoreFromUrl();
    remindOfCoupons();
    showRecommendations('catalog');
    reportVisit();

    const dialogs = injectDialogs();
    inject(DestroyRef).onDestroy(() => {
      for (const { id } of [newAddressPopup, notValidAddressPopup, selectStorePopup, selectStoreImagePopup])
        dialogs.close(id);
    });
  }

  protected showCart() {
    void this.router.navigateByUrl('/cart', { replaceUrl: true });
  }
}
