import { InjectionToken, Signal, computed, inject } from '@angular/core';
import type { CustomerPromotion } from '../core/records/cart';
import type { PreorderDate } from '../core/records/delivery';
import { selectStoreForProducts } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { timeZoneOf } from '../core/time-zone';
import { injectClock } from '../ui/dates/clock';
import { isAfterToday } from '../ui/dates/dates';
import type { BadgeContext } from './row/badges';

/**
 * Data that all products on a page depend on. Lists pass it to their rows, so that hundreds of rows don't have to read
 * the state.
 */
export interface CatalogContext extends BadgeContext {
  webp: boolean;
  preorder: PreorderDate | null;
  /** Promotions reserved for some customers, including this one. */
  customerPromotions: CustomerPromotion[] | null;
}

const CATALOG_CONTEXT = new InjectionToken<Signal<CatalogContext>>('catalog context', {
  factory: () => {
    const state = injectState();
    const store = state.select(selectStoreForProducts);
    const preorder = state.select(({ deliveryMethodAddress }) => deliveryMethodAddress.selectedPreorderDate);
    const now = injectClock();
    const isForLaterDay = computed(() => isAfterToday(preorder(), timeZoneOf(store()), now()));
    const webp = state.select(({ groupApp }) => groupApp.webp);
    const promotions = state.select(({ customerPromotions }) => customerPromotions.customerPromotions);
    return computed(() => ({
      store: store(),
      group: state.group(),
      language: state.language(),
      orderType: state.orderType(),
      preorder: preorder(),
      isForLaterDay: isForLaterDay(),
      webp: webp(),
      customerPromotions: promotions(),
    }));
  },
});

export const injectCatalogContext = () => inject(CATALOG_CONTEXT);
