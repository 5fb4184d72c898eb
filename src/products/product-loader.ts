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
  /** All categories of the store. */
  categories: Category[];
}

/**
 * Fetches the data needed to compose a product. A component that shows one product provides its own instance, so that
 * no errors appear after the component is destroyed.
 */
@Injectable({ providedIn: 'root' })
export class ProductLoader {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly menu = inject(StoreMenu);
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly dialogs = injectDialogs();
  private readonly destroyRef = inject(DestroyRef);

  /**
   * Loads a product and all categories of its store, by default the current store. Resolves with `undefined` after a
   * failure; the customer has then already seen an alert.
   */
  async load(product_id: string, otherStoreId?: string): Promise<LoadedProduct | undefined> {
    const store_id = otherStoreId ?? (await this.waitForStoreId());
    if (!store_id) return undefined;
    const [details, categories] = await Promise.all([
      this.fetchDetails(store_id, product_id),
      this.loadCategories(store_id),
      this.waitForPrices(),
    ]);
    if (this.destroyRef.destroyed) return undefined;
    // Without the categories, the app can't tell whether the product can be ordered.
    if (!categories) void this.dialogs.alertUnreachable();
    return details && categories && { details, categories };
  }

  private async fetchDetails(store_id: string, product_id: string): Promise<Product | undefined> {
    const response = await this.withErrorAlert(this.data.getProductDetails(store_id, product_id, this.language()));
    return response && this.withFreshStock(response.productDetails);
  }

  /** Fetches the current stock if the store counts it, because the cached file of the product may be outdated. */
  private async withFreshStock(product: Product): Promise<Product> {
    if (!product.availability_stock_enabled && !product.preorder_availability_stock_enabled) return product;
    const {
      orderPickup,
      dineIn,
      selectedPreorderDate: preorderTime,
    } = this.state.now(state => state.deliveryMethodAddress);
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
        preorderData: preorderTime && {
          preorder: !!(preorderTime.date && preorderTime.hour),
          preorder_day: preorderTime.date,
          preorder_time: preorderTime.hour,
        },
      }),
    );
    return { ...product, ...response?.product };
  }

  /** Resolves with all categories; with `undefined` after a failure. */
  loadCategories = (store_id: string) => this.menu.load(store_id, this.language()).catch(() => undefined);

  /** Waits until a store is selected, since a link can open a product before the stores have loaded. */
  private waitForStoreId() {
    const storeIds = this.state.watch(({ currentStore }) => currentStore.currentStoreId).pipe(filter(Boolean));
    return firstValueFrom(storeIds, { defaultValue: null });
  }

  /** Waits until the login state is known, and for signed-in customers until their own prices have loaded. */
  private waitForPrices() {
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
