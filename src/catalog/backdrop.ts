import { DOCUMENT, DestroyRef, afterRenderEffect, computed, inject } from '@angular/core';
import { catalogBackground } from '../core/pictures';
import { injectState } from '../core/store/state';
import { CatalogNav } from './nav';

const inks = { dark: '#000000', light: '#ffffff' };

/** Lays the picture of the category on show, or else of the store, behind the whole page. Tells whether there is one. */
export function injectBackdrop() {
  const state = injectState();
  const nav = inject(CatalogNav);
  const { style } = inject(DOCUMENT).documentElement;

  const backdrop = computed(() => {
    const store = state.currentStore();
    if (!store) return undefined;
    const own = nav.categories()?.find(({ category_id }) => category_id === nav.current())?.catalogBackgroundImg;
    const picture = own?.fileName ? own : store.design_settings?.catalogBackgroundImage;
    const address = catalogBackground(store, picture === own ? 'category' : 'store', picture?.fileName);
    if (!address) return undefined;
    return { image: `url(${JSON.stringify(address)})`, ink: picture?.textColor && inks[picture.textColor] };
  });

  const lay = ({ image = '', ink = '' } = {}) => {
    style.setProperty('--catalog-background-image', image);
    style.setProperty('--catalog-text-color', ink);
    style.setProperty('--catalog-dark-color', ink);
  };
  afterRenderEffect(() => lay(backdrop()));
  inject(DestroyRef).onDestroy(lay);
  return computed(() => !!backdrop());
}
