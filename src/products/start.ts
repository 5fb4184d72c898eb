import { inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter, lastValueFrom, map, share, switchMap, take, takeUntil, tap } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import { RequestError } from '../core/data/request';
import { SetOpenProductDetailsModalAppComponent } from '../core/store/product-view';
import { selectAllCategories } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { StoreSwitch } from '../ordering/stores/store-switch';
import { injectDialogs } from '../ui/dialogs';
import { ProductOpener } from './product-opener';

/**
 * Opens a product whose id another page has put into the state. Goes to the catalog and waits until the catalog has
 * loaded.
 */
export function start() {
  const state = injectState();
  const router = inject(Router);
  const opener = inject(ProductOpener);
  const dialogs = injectDialogs();
  const data = inject(DataStorageService);
  const storeSwitch = inject(StoreSwitch);
  const navigationStart = router.events.pipe(filter(event => event instanceof NavigationStart));

  state
    .watch(({ selectedProduct }) => selectedProduct.openProductDetailsModalAppComponentProductId)
    .pipe(
      filter(Boolean),
      tap(() => state.dispatch(new SetOpenProductDetailsModalAppComponent(null))),
      switchMap(async product_id => {
        const catalogPath = state.isBookingApp() ? '/reservationSystem/reservation-catalog' : '/catalog';
        await router.navigateByUrl(catalogPath, { replaceUrl: true });
        return product_id;
      }),
      switchMap(product_id => {
        const product = state.watch(selectAllCategories).pipe(
          filter(Boolean),
          take(1),
          map(categories => categories.flatMap(({ products }) => products ?? [])),
          map(products => products.find(product => product.product_id === product_id)),
          switchMap(
            async product =>
              product ?? ((await dialogs.loadWithSpinner(existsOnServer(product_id))) ? { product_id } : null),
          ),
          takeUntil(navigationStart),
          share(),
        );
        dialogs.holdBackUntil(lastValueFrom(product, { defaultValue: null }));
        return product.pipe(map(product => () => (product ? opener.open(product) : offerOtherStore(product_id))));
      }),
    )
    .subscribe(open => void open());

  /** Checks whether a product that is missing in the catalog still has a details file. Only a 404 counts as "no". */
  async function existsOnServer(product_id: string) {
    const store_id = state.now(({ currentStore }) => currentStore.currentStoreId) ?? '';
    return data.getProductDetails(store_id, product_id, state.language()).then(
      () => true,
      (error: unknown) => !(error instanceof RequestError && error.status === 404),
    );
  }

  async function offerOtherStore(product_id: string) {
    const hasOtherStores = (state.now(({ stores }) => stores.stores)?.length ?? 0) > 1;
    if (!hasOtherStores) return void dialogs.alert('ui.lost-product');
    const yes = 'popups.select-store-popup.choose-store-title';
    if (!(await dialogs.confirm('ui.lost-product', { yes }))) return;
    if (await storeSwitch.choose({ accept: store_id => storeSwitch.change(store_id) }))
      state.dispatch(new SetOpenProductDetailsModalAppComponent(product_id));
  }
}
