import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { filter, merge, skip } from 'rxjs';
import type { Product } from '../core/records/product';
import { SetHyperCategoriesSelectionModalOpened } from '../core/store/catalog';
import { injectState } from '../core/store/state';
import { injectDialogs } from '../ui/dialogs';
import { detailsPopupOptions } from './details-popup-options';
import { productDetailsPopup } from './popups';

/** Keeps the popup with the categories closed, because the customer has already found a product. */
export const skipCategoryQuestion = () => new SetHyperCategoriesSelectionModalOpened(true);

/** Origin of the product if it was not opened in the catalog. */
interface Origin {
  cart_id?: string | null;
  /** True for a line of a previous order that is being repeated. */
  previousOrderMode?: boolean;
  order?: { store_id: string };
  /** True if the server added the product as a gift. Closing its details without confirming refuses the gift. */
  giftFromCalculateFinalPrice?: boolean;
}

/** Opens the details of a product, one at a time, and closes them when the page or the store changes. */
@Injectable({ providedIn: 'root' })
export class ProductOpener {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();

  constructor() {
    const navigationStart = inject(Router).events.pipe(filter(event => event instanceof NavigationStart));
    const storeChange = this.state.watch(({ currentStore }) => currentStore.currentStoreId).pipe(skip(1));
    merge(navigationStart, storeChange)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.dialogs.close(productDetailsPopup.id));
  }

  /**
   * Opens the details of a product. With `cart_id`, the details change that cart line. Resolves with the product that
   * was added to the cart, if any.
   */
  open(product: Product, { cart_id = product.cart_id, ...origin }: Origin = {}) {
    this.state.dispatch(skipCategoryQuestion());
    const options = detailsPopupOptions(product, window.innerWidth);
    return this.dialogs.open(productDetailsPopup, { product_id: product.product_id, cart_id, ...origin }, options);
  }
}
