import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { omit } from 'es-toolkit';
import {
  BehaviorSubject,
  NEVER,
  Observable,
  catchError,
  combineLatest,
  from,
  map,
  of,
  startWith,
  switchMap,
  tap,
} from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import { LocalStorage } from '../core/data/local-storage';
import type { Category, FavoriteProduct } from '../core/records/catalog';
import { isSameCompany } from '../core/same-company';
import {
  CatalogSetAllCategories,
  ClearAllCategories,
  ClearCatalog,
  ClearHyperCategories,
  HyperCategoriesSetAllCategories,
  SetAllCategoriesMarketCardsDesign,
  SetCatalog,
  SetCatalogUnfiltered,
  SetCurrentHyperCategory,
  SetFavoriteProducts,
  SetHyperCategories,
} from '../core/store/catalog';
import type { AppState } from '../core/store/root';
import { selectLanguage } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { catalogSearchPopup } from '../frame/popups';
import { productDetailsPopup } from '../products/popups';
import { shapeCatalog } from '../products/shape-catalog';
import { type Menu, StoreMenu } from '../products/store-menu';
import { injectDialogs, preloadPopup } from '../ui/dialogs';
import { type AccessProblem, type CatalogAccess, catalogAccessOf } from './catalog-access';
import { CatalogNav } from './nav';

const selectMenuKey = (state: AppState) => ({
  store_id: state.currentStore.currentStoreId,
  language: selectLanguage(state),
});

type MenuKey = ReturnType<typeof selectMenuKey>;
type LoadedMenu = Menu & MenuKey;
type AccessWithFavourites = CatalogAccess & { favourites?: FavoriteProduct[] };

/**
 * Loads the current store's menu, removes what this customer may not see, and writes the rest to the state. Each page
 * provides its own loader, which clears the catalog when the page is destroyed.
 */
@Injectable()
export class CatalogLoader {
  /** Reason why there is no catalog to show; null if there is one or it is loading. */
  readonly problem = signal<AccessProblem | 'empty' | 'unreachable' | null>(null);
  /** True if the catalog starts with the hyper category that the customer selected last. */
  restoresHyperCategory = false;

  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly storeMenu = inject(StoreMenu);
  private readonly localStorage = inject(LocalStorage);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly nav = inject(CatalogNav);
  private readonly attempts = new BehaviorSubject<void>(undefined);
  private shownHyperCategoryId: string | null = null;

  constructor() {
    // The menu file is the same for everybody, so it can load while the login state is still unknown.
    const menus = this.attempts.pipe(
      switchMap(() => this.state.watch(selectMenuKey)),
      switchMap(menuKey => this.load(menuKey).pipe(startWith(null))),
    );
    const accessChanges = this.attempts.pipe(
      switchMap(() => this.state.watch(catalogAccessOf)),
      tap(access => typeof access === 'string' && this.showAccessProblem(access)),
      switchMap(access =>
        access && typeof access === 'object' && access.favouritesOf ? this.withFavourites(access) : of(access),
      ),
    );
    combineLatest([menus, accessChanges])
      .pipe(takeUntilDestroyed())
      .subscribe(([menu, access]) => this.update(menu, access));

    this.state
      .watch(({ hyperCategories }) => hyperCategories.currentHyperCategory)
      .subscribe(id => id && id !== this.shownHyperCategoryId && this.showHyperCategory(id));
    inject(DestroyRef).onDestroy(() => this.clear());
  }

  retry() {
    this.attempts.next();
  }

  /**
   * Opens the search. If a search button opened the popup itself, the popup would close when the button disappears, for
   * example when a tablet is rotated.
   */
  openSearch() {
    void this.dialogs.open(catalogSearchPopup);
  }

  /** Clears the catalog of the former store or language and loads the new one. */
  private load(menuKey: MenuKey): Observable<LoadedMenu | null> {
    this.clear();
    if (!menuKey.store_id) return NEVER;
    return this.storeMenu.watch(menuKey.store_id, menuKey.language).pipe(
      map(menu => ({ ...menu, ...menuKey })),
      catchError(() => of(this.fail('errorMessages.problem_reaching_server'))),
    );
  }

  /** Emits the cached favourites at once, then the loaded ones. If loading fails, the cached ones stay. */
  private withFavourites(access: CatalogAccess): Observable<AccessWithFavourites | null> {
    const { migration_customer_id = null } = access.favouritesOf ?? {};
    const { store_id } = access.store;
    const storedFavourites = this.state.now(({ favoriteProducts }) => favoriteProducts.favoriteProducts);
    const isOfCompany = (favourite: FavoriteProduct) =>
      isSameCompany(favourite.migration_customer_id, migration_customer_id);
    const cachedAccess = storedFavourites?.every(isOfCompany) ? { ...access, favourites: storedFavourites } : null;
    return from(this.data.fetchCustomerFavoriteProducts({ store_id, migration_customer_id })).pipe(
      map(result => {
        if (!result.success) return cachedAccess ?? this.fail(this.dialogs.serverMessage(result));
        this.state.dispatch(new SetFavoriteProducts(result.products));
        return { ...access, favourites: result.products };
      }),
      catchError(() => of(cachedAccess ?? this.fail('errorMessages.problem_reaching_server'))),
      startWith(cachedAccess),
    );
  }

  private update(menu: LoadedMenu | null, access: AccessWithFavourites | AccessProblem | null) {
    if (typeof access === 'string') {
      this.clear();
      this.problem.set(access);
    }
    // After a change of store, either `menu` or `access` may still belong to the former store.
    else if (menu && menu.store_id === access?.store.store_id) this.show(menu, access);
  }

  private show(menu: LoadedMenu, { favourites, ...access }: AccessWithFavourites) {
    // Loads the popup before the images. Otherwise a customer who taps a product at once would wait for the images.
    preloadPopup(productDetailsPopup);
    const { categories, hyperCategories } = shapeCatalog(menu, { ...access, onlyFavorites: favourites });
    // When the customer returns from the cart, there is a current category, but no current hyper category. The category
    // then determines the hyper category.
    const currentCategory = categories.find(({ category_id }) => category_id === this.nav.currentCategoryId());
    const previousHyperCategoryId =
      this.state.now(state => state.hyperCategories.currentHyperCategory) ??
      currentCategory?.hyper_category_id ??
      this.savedHyperCategoryId();
    const hyperCategory =
      hyperCategories.find(({ hyper_category_id }) => hyper_category_id === previousHyperCategoryId) ??
      hyperCategories[0];

    this.problem.set(categories.length ? null : 'empty');
    this.state.dispatch(
      new SetCatalogUnfiltered(menu.catalog.map(category => omit(category, ['products']))),
      new SetAllCategoriesMarketCardsDesign(
        categories.length > 0 && categories.every(({ marketCardsDesign }) => marketCardsDesign),
      ),
      new SetHyperCategories(hyperCategories),
      new HyperCategoriesSetAllCategories(hyperCategory ? categories : null),
      new SetCurrentHyperCategory(hyperCategory?.hyper_category_id ?? null),
    );
    if (hyperCategory) this.showHyperCategory(hyperCategory.hyper_category_id);
    else this.showCategories(categories);
  }

  private savedHyperCategoryId = () =>
    this.restoresHyperCategory ? this.localStorage.read('selectedHyperCategory') : null;

  private showHyperCategory(hyperCategoryId: string) {
    const allCategories = this.state.now(state => state.hyperCategories.allCategories);
    if (!allCategories) return;
    this.shownHyperCategoryId = hyperCategoryId;
    this.showCategories(allCategories.filter(category => category.hyper_category_id === hyperCategoryId));
  }

  private showCategories(categories: Category[]) {
    this.state.dispatch(new CatalogSetAllCategories(categories), new SetCatalog(categories));
    this.nav.keepOrSelectFirst();
  }

  private showAccessProblem(problem: AccessProblem) {
    if (problem === 'no-company') return this.dialogs.toast('there-are-no-invoices-with-migration-customer-id');
    void this.dialogs.toast('catalog.you-must-be-logged-in-to-see-catalog');
    return this.router.navigateByUrl('/homepage', { replaceUrl: true });
  }

  private fail(reason: string) {
    this.clear();
    this.problem.set('unreachable');
    void this.dialogs.toast(reason);
    return null;
  }

  private clear() {
    this.shownHyperCategoryId = null;
    this.problem.set(null);
    this.state.dispatch(
      new ClearCatalog(),
      new ClearAllCategories(),
      new ClearHyperCategories(),
      new SetCurrentHyperCategory(null),
    );
  }
}
