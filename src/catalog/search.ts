import { ChangeDetectionStrategy, Component, ElementRef, computed, inject, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { TranslatePipe } from '@ngx-translate/core';
import { isEqual } from 'es-toolkit';
import { map, of, switchMap, timer } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import type { SearchRequest } from '../core/data/requests';
import type { Product } from '../core/records/product';
import { selectIsPriceLoading, selectAllCategories, selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { cartIndex } from '../products/cart-lines/cart-lines';
import { injectCatalogContext } from '../products/catalog-context';
import { withFirstTag } from '../products/row/badges';
import { AutofocusDirective } from '../ui/autofocus';
import { onBackButton } from '../ui/back-button';
import { ChoiceComponent } from '../ui/choice';
import { injectDialogs, injectPopup } from '../ui/dialogs';
import { EmptyComponent } from '../ui/empty';
import { IconComponent } from '../ui/icon';
import { LazyRendererDirective } from '../ui/lazy-list';
import { Overlays } from '../ui/overlays';
import { PopupShellComponent } from '../ui/popup-shell';
import { screenResource } from '../ui/screen-resource';
import { Spinner } from '../ui/spinner';
import { popupColumns } from './card-columns';
import { CategoryProductsComponent } from './category-products';
import { CatalogLoader } from './loader';
import { CatalogNav, entryOf } from './nav';
import { CatalogProblemComponent } from './problem';
import { productsForOrderType } from './sections';

/** Product ids, best match first, or the reason why the search failed. */
interface SearchResult {
  ids: string[];
  problem?: string;
}

/**
 * Popup to find products by text, or by hyper category and category. While a hyper category or category is open, only
 * its products are searched.
 */
@Component({
  selector: 'app-catalog-search-modal',
  imports: [
    CatalogProblemComponent,
    CategoryProductsComponent,
    ChoiceComponent,
    LazyRendererDirective,
    EmptyComponent,
    AutofocusDirective,
    IconComponent,
    IonButton,
    IonProgressBar,
    IonSearchbar,
    PopupShellComponent,
    Spinner,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './search.html',
  styleUrl: './search.scss',
})
export class CatalogSearchModalComponent {
  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly nav = inject(CatalogNav);
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);

  protected readonly loader = inject(CatalogLoader);
  protected readonly catalog = this.state.select(selectAllCategories);
  private readonly lines = this.state.select(({ cart }) => cart.products);
  private readonly favorites = this.state.select(({ favoriteProducts }) => favoriteProducts.favoriteProducts);
  private readonly allMarketCards = this.state.select(({ catalog }) => !!catalog.allCategoriesMarketCardsDesign);
  private readonly width = this.state.select(state => selectWindowWidth(state) ?? 0);
  protected readonly user = this.state.user;
  protected readonly context = injectCatalogContext();
  protected readonly cartIndex = computed(() => cartIndex(this.lines()));
  protected readonly isPriceLoading = this.state.select(selectIsPriceLoading);

  // Opened hyper category and category; null means all.
  private readonly hyperCategoryId = signal<string | null>(null);
  private readonly categoryId = signal<string | null>(null);
  private readonly hyperCategories = computed(() => this.nav.hyperCategoryEntries());
  private readonly hyperCategory = computed(() =>
    this.hyperCategories().find(({ id }) => id === this.hyperCategoryId()),
  );
  private readonly categories = computed(() => this.categoriesOf(this.hyperCategory()?.id));
  private readonly category = computed(() =>
    this.categories().find(({ category_id }) => category_id === this.categoryId()),
  );
  protected readonly canGoBack = computed(() => !!this.category() || !!this.hyperCategory());
  protected readonly scopeName = computed(() => this.category()?.name ?? this.hyperCategory()?.name);
  protected readonly entries = computed(() =>
    this.hyperCategories().length && !this.hyperCategory() ? this.hyperCategories() : this.categories().map(entryOf),
  );

  // Text in the search field, and text to search for. `searchTerm` follows `typedText` after 1.2 seconds, or at once if
  // the field is emptied.
  protected readonly typedText = signal('');
  protected readonly searchTerm = toSignal(
    toObservable(this.typedText).pipe(switchMap(text => (text ? timer(1200).pipe(map(() => text)) : of('')))),
    { initialValue: '' },
  );
  private readonly scope = computed(() => {
    const category = this.category();
    if (category) return [category.category_id];
    // `undefined` means that the whole menu is searched.
    return this.hyperCategories().length && !this.hyperCategory()
      ? undefined
      : this.categories().map(({ category_id }) => category_id);
  });
  private readonly request = computed(
    (): SearchRequest | undefined => {
      const [search_term, store_id] = [this.searchTerm(), this.state.currentStore()?.store_id];
      // Results can only be shown once the menu has loaded.
      if (!search_term || !store_id || !this.catalog()) return undefined;
      return { selectedLanguage: this.state.language(), store_id, search_term, search_categories: this.scope() };
    },
    { equal: isEqual },
  );
  protected readonly searchResult = screenResource(this.request, request => this.search(request));

  protected readonly onlyFavorites = signal(false);
  /** Products by id, each from the first category that contains it. */
  private readonly productsById = computed(() => {
    const products = (this.catalog() ?? []).flatMap(({ products }) => products ?? []);
    return new Map(products.toReversed().map(product => [product.product_id, product]));
  });
  protected readonly foundProducts = computed(() => {
    const favorites = this.onlyFavorites() ? this.favorites() : null;
    return [...new Set(this.searchResult.value()?.ids)]
      .filter(id => !favorites || favorites.some(({ product_id }) => product_id === id))
      .flatMap(id => this.productsById().get(id) ?? []);
  });

  private readonly categoryProducts = computed(() => {
    const category = this.category();
    return category && productsForOrderType(category, this.context().orderType);
  });
  protected readonly notice = computed(() => this.categoryProducts()?.notice);
  protected readonly design = computed(() =>
    (this.searchTerm() ? this.allMarketCards() : this.category()?.marketCardsDesign) ? 'market' : 'rows',
  );
  protected readonly products = computed((): Product[] | undefined => {
    const products = this.searchTerm() ? this.foundProducts() : this.categoryProducts()?.products;
    return this.design() === 'market' ? products?.map(product => withFirstTag(product)) : products;
  });
  protected readonly columns = computed(() => popupColumns(this.design(), this.width()));

  constructor() {
    const overlays = inject(Overlays);
    const host: HTMLElement = inject(ElementRef).nativeElement;
    // The back button first leaves the category, then closes the popup.
    onBackButton(
      () => this.goBack(),
      201,
      () => this.canGoBack() && !!overlays.top()?.contains(host),
    );
  }

  /** Opens a hyper category or category. If a hyper category has only one category, opens that category, too. */
  protected openEntry(id: string) {
    if (!this.hyperCategories().length || this.hyperCategory()) return this.categoryId.set(id);
    const [first, ...others] = this.categoriesOf(id);
    if (!first) return;
    this.hyperCategoryId.set(id);
    if (!others.length) this.categoryId.set(first.category_id);
  }

  protected goBack() {
    if (!this.category() || this.categories().length === 1) this.hyperCategoryId.set(null);
    this.categoryId.set(null);
    this.typedText.set('');
  }

  protected async selectFilter() {
    const { role, values } = await this.dialogs.alert('', {
      id: 'search-filters',
      header: 'catalog.search-modal.search-filters',
      inputs: [
        { type: 'checkbox', label: 'catalog.favorite-products', value: 'favorites', checked: this.onlyFavorites() },
      ],
      buttons: [{ text: 'cancel', role: 'cancel' }, 'OK'],
    });
    if (role !== 'cancel' && values) this.onlyFavorites.set(Object.values(values).includes('favorites'));
  }

  protected showCart() {
    this.popup.close();
    void this.router.navigateByUrl('/cart', { replaceUrl: true });
  }

  private async search(request: SearchRequest): Promise<SearchResult> {
    const result = await this.data.searchCatalog(request).catch(() => undefined);
    if (result?.success) return { ids: (result.products ?? []).map(({ product_id }) => product_id) };
    return { ids: [], problem: result ? this.dialogs.serverMessage(result) : 'errorMessages.problem_reaching_server' };
  }

  private categoriesOf(hyperCategoryId?: string) {
    return (this.catalog() ?? []).filter(
      ({ hyper_category_id }) => !hyperCategoryId || hyper_category_id === hyperCategoryId,
    );
  }
}
