import { DOCUMENT, DestroyRef, afterRenderEffect, computed, inject } from '@angular/core';
import { catalogBackground } from '../core/pictures';
import { injectState } from '../core/store/state';
import { CatalogNav } from './nav';

interface Backdrop {
  image: string;
  /** Colour of text on the image. */
  textColour?: string;
  /** Background colour of cards and other parts that cover the image. */
  surfaceColour?: string;
}

const colours = {
  dark: { textColour: '#000000', surfaceColour: '#ffffff' },
  light: { textColour: '#ffffff', surfaceColour: '#000000' },
};

/** Shows the background image of the current category, or else of the store, behind the whole page. */
export function injectBackdrop() {
  const state = injectState();
  const nav = inject(CatalogNav);
  const { style } = inject(DOCUMENT).documentElement;

  const backdrop = computed((): Backdrop | undefined => {
    const store = state.currentStore();
    if (!store) return undefined;
    const categoryImage = nav
      .categories()
      ?.find(({ category_id }) => category_id === nav.currentCategoryId())?.catalogBackgroundImg;
    const image = categoryImage?.fileName ? categoryImage : store.design_settings?.catalogBackgroundImage;
    const url = catalogBackground(store, image === categoryImage ? 'category' : 'store', image?.fileName);
    if (!url) return undefined;
    return { image: `url(${JSON.stringify(url)})`, ...(image?.textColor && colours[image.textColor]) };
  });

  const applyBackdrop = ({ image, textColour = '' }: Backdrop = { image: '' }) => {
    style.setProperty('--catalog-background-image', image);
    style.setProperty('--catalog-text-color', textColour);
    style.setProperty('--catalog-dark-color', textColour);
  };
  afterRenderEffect(() => applyBackdrop(backdrop()));
  inject(DestroyRef).onDestroy(applyBackdrop);
  return backdrop;
}
