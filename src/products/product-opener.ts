import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';
import type { Product } from '../core/records/product';
import { SetHyperCategoriesSelectionModalOpened } from '../core/store/catalog';
import { injectState } from '../core/store/state';
import { injectDialogs } from '../ui/dialogs';
import { detailsPopupOptions } from './details-look';
import { productDetailsPopup } from './popups';

/** A customer who has found a product is not asked for a category. */
export const skipCategoryQuestion = () => new SetHyperCategoriesSelectionModalOpened(true);

/** Where an open product comes from, if not from the catalog. */
interface Origin {
  cart_id?: string | null;
  /** The line belongs to an earlier order that is being repeated, from the catalog of its store. */
  previousOrderMode?: boolean;
  order?: { store_id: string };
  /** Put into the cart by a coupon; it stays only when the customer takes it. */
  giftFromCalculateFinalPrice?: boolean;
}

/** Opens the details of a product, one at a time; they close with the page. */
@Injectable({ providedIn: 'root' })
export class ProductOpener {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();

  constructor() {
    inject(Router)
      .events.pipe(
        filter(event => event instanceof NavigationStart),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.dialogs.close(productDetailsPopup.id));
  }

  /** With the key of a line it is that line that changes. Answers when the details have closed, with what was put into the cart. */
  open(product: Product, { cart_id = product.cart_id, ...origin }: Origin = {}) {
    this.state.dispatch(skipCategoryQuestion());
    const options = detailsPopupOptions(product, window.innerWidth);
    return this.dialogs.open(productDetailsPopup, { product_id: product.product_id, cart_id, ...origin }, options);
  }
}
