import { Signal, computed, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Amount } from '../../core/records/scalars';
import { injectState } from '../../core/store/state';
import { injectCatalogContext } from '../catalog-context';
import type { LineContext } from './line-notes';

/**
 * Returns the data that the notes beside cart lines and bundled products need. `points` returns the points that the
 * order earns.
 */
export function injectLineContext(points: () => Amount | undefined): Signal<LineContext> {
  const state = injectState();
  const translateService = inject(TranslateService);
  const catalogContext = injectCatalogContext();
  const preorderOnlyProducts = state.select(({ cart }) => cart.onlyAvailableForPreorderCartProductsById ?? {});
  const address = state.select(({ deliveryMethodAddress }) => deliveryMethodAddress.selectedAddress);
  return computed(() => {
    translateService.currentLang();
    const { group = null, store, orderType, isForLaterDay = false } = catalogContext();
    return {
      group,
      store: store ?? undefined,
      orderType,
      isForLaterDay,
      address: address(),
      preorderOnlyProducts: preorderOnlyProducts(),
      points: points(),
      translate: (key, values) => translateService.instant(key, values),
    };
  });
}
