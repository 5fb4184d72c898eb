import { DOCUMENT, Signal, afterRenderEffect, computed, inject } from '@angular/core';
import { SetCalculateWindowDimensionsTimestamp } from '../core/store/app';
import { injectState } from '../core/store/state';
import { type CatalogLayout, catalogLayout } from './layout';
import { CatalogNav } from './nav';

/** Returns the layout for the window and the catalog, and writes its sizes to CSS variables that the whole app uses. */
export function injectPageLayout(): Signal<CatalogLayout> {
  const state = injectState();
  const nav = inject(CatalogNav);
  const { documentElement } = inject(DOCUMENT);
  const windowSize = state.select(({ windowInfo }) => windowInfo.windowDimensions);
  const hasSeveralStores = state.select(({ stores }) => (stores.stores?.length ?? 0) > 1);
  const hasMarketCards = state.select(({ catalog }) => !!catalog.allCategoriesMarketCardsDesign);

  const layout = computed(() => {
    const store = state.currentStore();
    const areStoreButtonsActive = !!state.group()?.store_change_catalog_buttons;
    return catalogLayout({
      width: windowSize()?.width ?? 0,
      height: windowSize()?.height ?? 0,
      topInset: parseInt(getComputedStyle(documentElement).getPropertyValue('--ion-safe-area-top')) || 0,
      hasHyperCategories: !!nav.hyperCategories()?.length,
      isCartHidden: !!store?.design_settings?.quenvoHideCartCatalog,
      hasMarketCards: hasMarketCards(),
      areStoreButtonsActive,
      hasStoreButtons: areStoreButtonsActive && hasSeveralStores(),
      hasIcons: !!store?.quenvo_icons_categories_design && !store.icons_categories_design_only_vertical,
      showsOneCategory: nav.showsOneCategory(),
    });
  });

  afterRenderEffect(() => {
    // Waits for the catalog, because the layout depends on whether there are hyper categories.
    if (!nav.hyperCategories() || !windowSize()) return;
    const { gridMaxWidth, scrollHeight, menuMinWidth } = layout();
    documentElement.style.setProperty('--catalogGridMaxWidth', gridMaxWidth);
    documentElement.style.setProperty('--catalogScrollHeight', `${scrollHeight}px`);
    const previousMinWidth = Number(documentElement.style.getPropertyValue('--menuMinWidthToShow')) || 1500;
    documentElement.style.setProperty('--menuMinWidthToShow', `${menuMinWidth}`);
    // `AppWindow` then shows or hides the side menu, which needs a window of at least `menuMinWidth` pixels.
    if (menuMinWidth !== previousMinWidth) state.dispatch(new SetCalculateWindowDimensionsTimestamp(`${Date.now()}`));
  });
  return layout;
}
