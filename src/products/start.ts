import { inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter, lastValueFrom, map, share, switchMap, take, takeUntil, tap } from 'rxjs';
import { SetOpenProductDetailsModalAppComponent } from '../core/store/product-view';
import { selectWholeCatalog } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { injectDialogs } from '../ui/dialogs';
import { ProductOpener } from './product-opener';

/** Pages without a catalog ask for a product by its key: it opens above the catalog, as soon as that is there. */
export function start() {
  const state = injectState();
  const router = inject(Router);
  const opener = inject(ProductOpener);
  const dialogs = injectDialogs();
  const left = router.events.pipe(filter(event => event instanceof NavigationStart));

  state
    .watch(({ selectedProduct }) => selectedProduct.openProductDetailsModalAppComponentProductId)
    .pipe(
      filter(Boolean),
      tap(() => state.dispatch(new SetOpenProductDetailsModalAppComponent(null))),
      switchMap(async product_id => {
        await router.navigateByUrl('/catalog', { replaceUrl: true });
        return product_id;
      }),
      switchMap(product_id => {
        const product = state.watch(selectWholeCatalog).pipe(
          filter(Boolean),
          take(1),
          map(categories => categories.flatMap(({ products }) => products ?? [])),
          map(products => products.find(product => product.product_id === product_id) ?? { product_id }),
          takeUntil(left),
          share(),
        );
        dialogs.expect(lastValueFrom(product, { defaultValue: null }));
        return product;
      }),
    )
    .subscribe(product => void opener.open(product));
}
