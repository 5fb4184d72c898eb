import { DestroyRef, Injectable, inject } from '@angular/core';
import { filter, firstValueFrom } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import type { Category } from '../core/records/catalog';
import type { Product } from '../core/records/product';
import type { AppState } from '../core/store/root';
import { selectCurrentStore } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { type Dialogs, injectDialogs } from '../ui/dialogs';

export interface LoadedProduct {
  details: Product;
  /** The store's, where no catalog has been shown yet. */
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
  private readonly dialogs = injectDialogs();
  private readonly owner = inject(DestroyRef);

  /** Undefined when the product can't be had, which the customer has been told by then. */
  async load(product_id: string, store_id = this.state.now(state => state.currentStore.currentStoreId)) {
    if (!store_id) return undefined;
    const [details, categories] = await Promise.all([
      this.details(store_id, product_id),
      this.categories(store_id),
      this.pricesKnown(),
    ]);
    return this.owner.destroyed || !details ? undefined : { details, categories };
  }

  private async details(store_id: string, product_id: string): Promise<Product | undefined> {
    try {
      const answer = await this.data.getProductDetails(store_id, product_id, this.language());
      if (answer.success) return await this.withFreshStock(answer.productDetails);
      this.tell(dialogs => dialogs.refusal(answer));
    } catch {
      this.tell(dialogs => dialogs.unreachable());
    }
    return undefined;
  }

  /** What is counted sells out faster than its file changes. */
  private async withFreshStock(product: Product): Promise<Product> {
    if (!product.availability_stock_enabled && !product.preorder_availability_stock_enabled) return product;
    const { orderPickup, dineIn, selectedPreorderDate: slot } = this.state.now(state => state.deliveryMethodAddress);
    const [store, group] = [this.state.currentStore(), this.state.group()];
    if (!store || !group) return product;
    try {
      const answer = await this.data.fetchProductDetailsUpdatedData({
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
      });
      if (answer.success) return { ...product, ...answer.product };
      this.tell(dialogs => dialogs.refusal(answer));
    } catch {
      this.tell(dialogs => dialogs.unreachable());
    }
    return product;
  }

  /** The whole menu, unless the state holds one. */
  async categories(store_id: string): Promise<Category[]> {
    if (this.state.now(state => state.catalog.allCategories)?.length) return [];
    const answer = await this.data.getCatalog(store_id, this.language()).catch(() => undefined);
    return answer?.catalog ?? [];
  }

  /** A customer may have prices of their own: they come with the sign-in. */
  private pricesKnown() {
    return firstValueFrom(this.state.watch(knowsPrices).pipe(filter(Boolean)), { defaultValue: true });
  }

  private tell(say: (dialogs: Dialogs) => unknown) {
    if (!this.owner.destroyed) say(this.dialogs);
  }

  private readonly language = () => this.state.language() ?? 'el';
}

function knowsPrices(state: AppState) {
  const { loginState, user } = state.auth;
  const store = selectCurrentStore(state);
  const hasLists = store?.enable_customer_pricelists && store.enable_customer_pricelists_quenvo;
  return loginState !== 'login_loading' && !(hasLists && user && !state.catalog.customerPricelist);
}
