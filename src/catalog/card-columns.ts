import { type Signal, computed, inject } from '@angular/core';
import { selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { type Columns, gridColumns } from '../products/columns';
import type { CatalogView } from './layout';
import { CatalogNav } from './nav';
import type { Design } from './sections';

/** How many products stand side by side in each design; more where `alone` says that no cart stands beside them. */
export function injectCardColumns(view: Signal<CatalogView>, alone = () => false): Signal<Record<Design, Columns>> {
  const state = injectState();
  const nav = inject(CatalogNav);
  const width = state.select(selectWindowWidth);
  const allMarket = state.select(({ catalog }) => !!catalog.allCategoriesMarketCardsDesign);

  return computed(() => {
    const wide = view() === 'browserCatalogLg';
    const grouped = !!nav.groups()?.length;
    const cartHidden = state.currentStore()?.design_settings?.quenvoHideCartCatalog;
    const hiddenCart = allMarket() && !!(cartHidden || (alone() && wide && !grouped));
    const columns = (design: 'cards' | 'market') =>
      gridColumns(`${wide ? 'wide' : 'narrow'} ${design}`, width() ?? 0, { hiddenCart, grouped });
    const one = { count: 1 };
    return { rows: one, slider: one, pictures: one, cards: columns('cards'), market: columns('market') };
  });
}
