import { DestroyRef, Injectable, inject } from '@angular/core';
import { filter, firstValueFrom } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import type { Category } from '../core/records/catalog';
import type { Product } from '../core/records/product';
import type { AppState } from '../core/store/root';
import { selectHasCustomerPrices, selectVisitor } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { injectDialogs } from '../ui/dialogs';
import { injectWithErrorAlert } from '../ui/with-error-alert';
import { StoreMenu } from './store-menu';

export interface LoadedProduct {
  details: Product;
  /** The store's whole menu. */
  categories: Category[];
}

/**
 * Fetches what a product needs to be prepared and composed. A view of one product provides a loader of its own, which
 * falls silent with it.
 */
@Injectable({ providedIn: 'root' })
export class ProductLoader {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly menu = inject(StoreMenu);
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly dialogs = injectDialogs();
  private readonly owner = inject(DestroyRef);

  /** From the current store, unless another one is named. Undefined when it can't be had, which the customer has been told. */
  async load(product_id: string, otherStoreId?: string): Promise<LoadedProduct | undefined> {
    const store_id = otherStoreId ?? (await this.currentStoreId());
    if (!store_id) return undefined;
    const [details, categories] = await Promise.all([
      this.details(store_id, product_id),
      this.categories(store_id),
      this.pricesReady(),
    ]);
    if (this.owner.destroyed) return undefined;
    // Without the menu it isn't known whether the product can be had.
    if (!categories) void this.dialogs.alertUnreachable();
    return details && categories && { details, categories };
  }

  private async details(store_id: string, product_id: string): Promise<Product | undefined> {
    const response = await this.withErrorAlert(this.data.getProductDetails(store_id, product_id, this.language()));
    return response && this.withFreshStock(response.productDetails);
  }

  /** What is counted sells out faster than its file changes. */
  private async withFreshStock(product: Product): Promise<Product> {
    if (!product.availability_stock_enabled && !product.preorder_availability_stock_enabled) return product;
    const { orderPickup, dineIn, selectedPreorderDate: slot } = this.state.now(state => state.deliveryMethodAddress);
    const [store, group] = [this.state.currentStore(), this.state.group()];
    if (!store || !group) return product;
    const response = await this.withErrorAlert(
      this.data.getFreshProduct({
        store_id: store.store_id,
        group: group.group,
        product_id: product.product_id,
        language_code: this.language(),
        orderPickup,
        dinein: dineIn,
        preorderData: slot && {
          preorder: !!(slot.date && slot.hour),
          preorder_day: slot.date,
          preorder_time: slot.hour,
        },
      }),
    );
    return { ...product, ...response?.product };
  }

  /** The whole menu; undefined when it can't be had. */
  categories = (store_id: string) => this.menu.load(store_id, this.language()).catch(() => undefined);

  /** A link may have started the app, so that the stores have yet to come. */
  private currentStoreId() {
    const storeIds = this.state.watch(({ currentStore }) => currentStore.currentStoreId).pipe(filter(Boolean));
    return firstValueFrom(storeIds, { defaultValue: null });
  }

  /** A customer may have prices of their own: they come with the sign-in. */
  private pricesReady() {
    return firstValueFrom(this.state.watch(arePricesReady).pipe(filter(Boolean)), { defaultValue: true });
  }

  private readonly language = this.state.language;
}

function arePricesReady(state: AppState) {
  return (
    selectVisitor(state) !== 'unknown' &&
    !(selectHasCustomerPrices(state) && state.auth.user && !state.catalog.customerPricelist)
  );
}
