import { Injectable, computed, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { isEqual, keyBy } from 'es-toolkit';
import { EMPTY, distinctUntilChanged, map, retry, switchMap } from 'rxjs';
import { listPicture } from '../../core/pictures';
import type { Product } from '../../core/records/product';
import { SetOnlyAvailableForPreorderCartProducts } from '../../core/store/cart';
import { selectLanguage } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { markOnlyForPreorder } from '../../products/availability/preorder';
import { injectCatalogContext } from '../../products/catalog-context';
import { StoreMenu } from '../../products/store-menu';

/**
 * Finds the data of cart lines that is not saved with them, but in the menu: pictures, and whether a product is
 * available by preorder only.
 */
@Injectable()
export class LineCatalogData {
  private readonly state = injectState();
  private readonly context = injectCatalogContext();
  private readonly menu = inject(StoreMenu);

  private readonly lines = this.state.select(({ cart }) => cart.products);
  private readonly categories = toSignal(
    this.state
      .watch(state => [state.currentStore.currentStoreId, selectLanguage(state)] as const)
      .pipe(
        switchMap(([store_id, language]) =>
          store_id ? this.menu.watch(store_id, language).pipe(retry({ delay: 10_000 })) : EMPTY,
        ),
        map(({ catalog }) => catalog),
      ),
    { initialValue: [] },
  );
  private readonly products = computed(() =>
    keyBy(
      this.categories().flatMap(({ products }) => products?.filter(product => !!product) ?? []),
      ({ product_id }) => product_id,
    ),
  );

  private readonly onlyForPreorderById = computed(() => {
    const { store, preorder } = this.context();
    if (!store) return {};
    const context = {
      now: new Date(),
      store,
      selectedPreorderDate: preorder,
      categories: this.categories(),
    };
    return Object.fromEntries(
      (this.lines() ?? []).flatMap(line => onlyForPreorderEntries(markOnlyForPreorder(line, context))),
    );
  });

  constructor() {
    toObservable(this.onlyForPreorderById)
      .pipe(distinctUntilChanged(isEqual))
      .subscribe(marks => this.state.dispatch(new SetOnlyAvailableForPreorderCartProducts(marks)));
  }

  pictureOf = ({ product_id }: Product) => listPicture(this.products()[product_id]?.image, '4x3', this.context());
}

/** Returns the id and `onlyForPreorder` of a product and of all products in its bundles. */
function onlyForPreorderEntries({ product_id, onlyForPreorder, options = [] }: Product): [string, boolean][] {
  const parts = options.flatMap(({ choices = [] }) => choices.flatMap(({ bundled_product: part }) => part ?? []));
  return [[product_id, !!onlyForPreorder], ...parts.flatMap(onlyForPreorderEntries)];
}
