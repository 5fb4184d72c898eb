import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { filter } from 'rxjs';
import type { Product } from '../../core/records/product';
import { injectState } from '../../core/store/state';
import { isReadyForCart } from '../options/option-validation';
import { prepareProduct } from '../prepare-product';
import { productContext } from '../product-context';
import { ProductLoader } from '../product-loader';
import { ProductOpener, skipCategoryQuestion } from '../product-opener';
import { CartLineActions } from './cart-line-actions';

/** Adds a product to the cart with one tap if it needs no choices. */
@Injectable({ providedIn: 'root' })
export class QuickAdd {
  private readonly state = injectState();
  private readonly translateService = inject(TranslateService);
  private readonly loader = inject(ProductLoader);
  private readonly opener = inject(ProductOpener);
  private readonly lineActions = inject(CartLineActions);

  /** Number of page changes, to notice that the customer has left the page. */
  private navigationCount = 0;

  constructor() {
    inject(Router)
      .events.pipe(
        filter(event => event instanceof NavigationStart),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.navigationCount++);
  }

  /**
   * Adds the product, or opens its details if it needs choices. The details don't open if the customer has left the
   * page meanwhile. Does nothing if the customer has emptied the cart meanwhile.
   */
  async add({ product_id }: Product) {
    this.state.dispatch(skipCategoryQuestion());
    const [store_id, previousCount] = [this.currentStoreId(), this.navigationCount];
    const clearCount = this.lineActions.clearCount();
    const loaded = await this.loader.load(product_id);
    if (!loaded || this.currentStoreId() !== store_id || this.lineActions.clearCount() !== clearCount) return;
    const translate = (key: string): string => this.translateService.instant(key);
    const context = this.state.now(state => productContext(state, translate, new Date(), loaded.categories));
    const product = prepareProduct(loaded.details, context);
    const lines = this.state.now(({ cart }) => cart.products);
    if (product.num_of_options === 1 && isReadyForCart(product, context, lines)) this.lineActions.add(product);
    else if (this.navigationCount === previousCount) void this.opener.open(product);
  }

  private readonly currentStoreId = () => this.state.now(({ currentStore }) => currentStore.currentStoreId);
}
