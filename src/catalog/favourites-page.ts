import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { selectVisitor, selectAllCategories, selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { CustomerData } from '../customer/lists/customer-data';
import { ListStatusComponent } from '../customer/lists/list-status';
import { PageComponent } from '../frame/page';
import { SideMenu } from '../frame/side-menu';
import { StoreSwitch } from '../ordering/stores/store-switch';
import { EmptyComponent } from '../ui/empty';
import { LazyRendererDirective } from '../ui/lazy-list';
import { SelectComponent } from '../ui/select';
import { storeName } from '../ui/texts/store-name';
import { injectCardColumns } from './card-columns';
import { CartIconComponent } from './cart-icon';
import { CompanyChoiceComponent } from './company-choice';
import { FavouritesListComponent } from './favourites-list';
import type { CatalogView } from './layout';
import { CatalogLoader } from './loader';
import { PreviousOrdersSliderComponent } from './previous-orders';

/** Page with the customer's favourites and earlier orders at a store. */
@Component({
  selector: 'app-favorite-products',
  imports: [
    CartIconComponent,
    CompanyChoiceComponent,
    LazyRendererDirective,
    EmptyComponent,
    FavouritesListComponent,
    IonButton,
    IonSearchbar,
    ListStatusComponent,
    PageComponent,
    PreviousOrdersSliderComponent,
    SelectComponent,
    TranslatePipe,
  ],
  providers: [CatalogLoader],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './favourites-page.html',
  styleUrl: './favourites-page.scss',
})
export class FavoriteProductsPage {
  protected readonly sideMenu = inject(SideMenu);
  protected readonly loader = inject(CatalogLoader);
  protected readonly customerData = inject(CustomerData);
  private readonly state = injectState();
  private readonly storeSwitch = inject(StoreSwitch);
  private readonly router = inject(Router);

  private readonly width = this.state.select(selectWindowWidth);
  protected readonly view = computed((): CatalogView =>
    (this.width() ?? 0) < 850 ? 'mobileCatalog' : 'browserCatalogLg',
  );
  protected readonly hasTabBar = computed(() => !!this.state.group()?.design_settings?.menuFooterTabs);
  protected readonly columns = injectCardColumns(this.view, () => true);
  protected readonly showsCards = this.state.select(({ catalog }) => !!catalog.allCategoriesMarketCardsDesign);

  private readonly allStores = this.state.select(({ stores }) => stores.stores ?? []);
  protected readonly stores = computed(() =>
    this.allStores().map(store => ({
      value: store.store_id,
      name: storeName(store, this.state.language(), 'chooser'),
    })),
  );
  /** Store selected on this page. Becomes the current store once the customer has confirmed the change. */
  protected readonly store_id = linkedSignal(() => this.state.currentStore()?.store_id ?? null);

  /** True if the store's products depend on the customer's company. */
  protected readonly dependsOnCompany = computed(
    () => !!this.state.currentStore()?.vatBasedCustomerProductsActive && !!this.state.user(),
  );
  private readonly companyId = this.state.select(({ auth }) => auth.migration_customer_id);
  private readonly favourites = this.state.select(state => state.favoriteProducts.favoriteProducts);
  private readonly hasCatalog = this.state.select(state => !!selectAllCategories(state));

  protected readonly status = computed(() => {
    if (this.dependsOnCompany() && !this.companyId()) return 'company';
    const problem = this.loader.problem();
    const favourites = this.favourites();
    if (problem === 'unreachable' || (!favourites && this.customerData.haveFavouritesFailed())) return 'problem';
    if (!favourites || !(this.hasCatalog() || problem)) return 'loader';
    return favourites.length ? 'favourites' : 'none';
  });

  constructor() {
    this.loader.restoresHyperCategory = true;
    this.state
      .watch(selectVisitor)
      .pipe(filter(visitor => visitor === 'guest'))
      .subscribe(() => this.openPage('/homepage'));
  }

  protected async changeStore(store_id: string | null) {
    if (!store_id || store_id === this.state.currentStore()?.store_id) return;
    const changed = await this.storeSwitch.change(store_id, { keyPrefix: 'favoriteProductsPage', clearsAddress: true });
    if (!changed) this.store_id.set(this.state.currentStore()?.store_id ?? null);
  }

  protected retry() {
    if (this.loader.problem()) this.loader.retry();
    if (this.customerData.haveFavouritesFailed()) this.customerData.refresh('favourites');
  }

  protected openPage(page: string) {
    void this.router.navigateByUrl(page, { replaceUrl: true });
  }
}
