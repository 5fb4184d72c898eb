import { type Signal, computed, inject } from '@angular/core';
import { selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { type Columns, gridColumns } from '../products/columns';
import type { CatalogView } from './layout';
import { CatalogNav } from './nav';
import type { Design } from './sections';

/** Returns the columns of products for each design. More columns fit if there is no cart beside the list. */
export function injectCardColumns(view: Signal<CatalogView>, hasNoCart = () => false): Signal<Record<Design, Columns>> {
  const state = injectState();
  const nav = inject(CatalogNav);
  const width = state.select(selectWindowWidth);
  const allMarketCards = state.select(({ catalog }) => !!catalog.allCategoriesMarketCardsDesign);

  return computed(() => {
    const isWide = view() === 'browserCatalogLg';
    const hasHyperCategories = !!nav.hyperCategories()?.length;
    const storeHidesCart = state.currentStore()?.design_settings?.quenvoHideCartCatalog;
    const isMarketWithoutCart =
      allMarketCards() && !!(storeHidesCart || (hasNoCart() && isWide && !hasHyperCategories));
    const columns = (design: 'card' | 'market') => ({
      count: gridColumns(`${isWide ? 'wide' : 'narrow'} ${design}`, width() ?? 0, {
        isMarketWithoutCart,
        hasHyperCategories,
      }),
      narrow: !isWide,
    });
    const stripColumns = { count: 1, narrow: !isWide };
    const rowColumns = { count: 1, narrow: view() === 'mobileCatalog' };
    return {
      rows: rowColumns,
      popular: stripColumns,
      picture: stripColumns,
      card: columns('card'),
      market: columns('market'),
    };
  });
}

export const popupColumns = (design: Design, width: number): Columns => ({
  count: design === 'rows' || width < 330 ? 1 : 2,
  narrow: width <= 500,
});
