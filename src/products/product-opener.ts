import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';
import type { Product } from '../core/records/product';
import { injectDialogs } from '../ui/dialogs';
import { detailsLook } from './details-look';
import { productDetails } from './popups';

/** Opens the details of a product, one at a time; they close with the page. */
@Injectable({ providedIn: 'root' })
export class ProductOpener {
  private readonly dialogs = injectDialogs();

  constructor() {
    inject(Router)
      .events.pipe(
        filter(event => event instanceof NavigationStart),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.dialogs.close(productDetails.kind));
  }

  /** With the key of a cart line it is that line that changes. Answers when the details have closed. */
  open(product: Product, { cart_id = product.cart_id }: { cart_id?: string | null } = {}) {
    const look = detailsLook(product, window.innerWidth);
    return this.dialogs.open(productDetails, { product_id: product.product_id, cart_id }, look);
  }
}
