import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { exhaustMap } from 'rxjs';
import { FinalPrice } from '../../checkout/price/final-price';
import { selectRecommended } from '../../checkout/price/recommendations';
import { SetRecommendedProducts } from '../../core/store/catalog';
import { injectState } from '../../core/store/state';
import { StoreMenu } from '../../products/store-menu';
import { injectDialogs } from '../../ui/dialogs';
import { recommendedProductsPopup } from '../popups';
import { recommendedSections, selectAudience } from './recommended-sections';

/** Opens the recommended products after a new price, unless the customer is sending the order. */
export function showRecommendations(page: 'cart' | 'catalog') {
  const state = injectState();
  const dialogs = injectDialogs();
  const menu = inject(StoreMenu);
  const price = inject(FinalPrice);

  async function show() {
    const { store_id = '', quenvoShowRecommendedProductsOnPages: pages } = state.currentStore() ?? {};
    const hasLines = state.now(({ cart }) => cart.products?.length);
    if (!hasLines || !(pages ?? ['cart']).includes(page) || !state.now(selectRecommended).length) return;
    // If the menu can't be loaded, shows no error, because the customer has not asked for recommendations.
    const catalog = await menu.load(store_id, state.language()).catch(() => []);
    const isRelevant = () =>
      // Don't open the popup while a price is pending: the customer may be sending the order. If not, this function
      // runs again after the price has arrived.
      !price.pending() &&
      !!recommendedSections(catalog, state.now(selectRecommended), state.now(selectAudience)).length;
    if ((await dialogs.open(recommendedProductsPopup, { catalog }, { whenIdle: isRelevant })) === null) return;
    // Marks the products as seen, so that they don't appear again after the next change of the cart.
    const products = state.now(({ recommendedProducts }) => recommendedProducts.recommended_products) || [];
    state.dispatch(
      new SetRecommendedProducts(products.map(product => ({ ...product, recommendation_appeared: true }))),
    );
  }

  price.changed.pipe(exhaustMap(show), takeUntilDestroyed()).subscribe();
}
