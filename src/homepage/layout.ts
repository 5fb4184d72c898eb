import type { GroupApp, GroupDesign, HomeUpperSliderImage } from '../core/records/group';
import type { Order } from '../core/records/order';
import type { Store } from '../core/records/store';
import type { Visitor } from '../core/store/selectors';

export interface WindowSize {
  width: number;
  height: number;
}

/** Counts the active buttons that the group has added to the home page. */
function countCustomButtons(design?: GroupDesign) {
  const { active, button_one, button_two } = design?.customHomepageButtons ?? {};
  return active ? [button_one, button_two].filter(button => button?.active).length : 0;
}

/** Appearance of the buttons that select a store. */
interface StoreButtonsLayout {
  display: 'pictures' | 'buttons';
  /** Number of columns that each picture takes in a grid with twelve columns. */
  span?: number;
  icons?: boolean;
}

export type HomeLayout = ReturnType<typeof homeLayout>;

/** Earlier orders in the app and at kiosks; null until they have loaded. */
type PastOrders = Record<'orders' | 'kioskOrders', Order[] | null>;

/** Returns the pictures of the slider for this visitor; undefined until their earlier orders are loaded. */
export function offersFor(visitor: Visitor, { orders, kioskOrders }: PastOrders, group?: GroupApp | null) {
  const { homepage_upper_slider_active: active, homeUpperSliderImages: offers = [] } = group ?? {};
  if (!active || visitor === 'unknown') return [];
  if (visitor === 'guest') return offers;
  // If all offers are for new customers, most customers will see none.
  if (!orders || !kioskOrders)
    return offers.some(offer => !offer.new_customers && !offer.new_kiosk_customers) ? undefined : [];
  return offers.filter(
    ({ new_customers, new_kiosk_customers }) =>
      !(new_customers && orders.length) && !(new_kiosk_customers && kioskOrders.length),
  );
}

export type SliderSize = 'wide' | 'medium' | 'narrow';

function sliderSize({ width, height }: WindowSize): SliderSize | null {
  if (width > 500) return height > 620 ? 'wide' : null;
  if (width > 390) return height > 580 ? 'medium' : null;
  return height > 600 ? 'narrow' : null;
}

interface HomeContent {
  offers?: HomeUpperSliderImage[];
  stores?: Store[];
  store?: Store;
}

/**
 * Returns which parts of the home page fit into the window. In low windows, less important parts are left out, so that
 * the buttons don't have to scroll.
 */
export function homeLayout(windowSize: WindowSize, group: GroupApp, { offers, stores, store }: HomeContent = {}) {
  const { width, height } = windowSize;
  const { design_settings: design, pointsSystem: hasPoints } = group;
  const isSimplified = !!design?.simplified_homepage;
  const hasSlider = !!(group.homepage_upper_slider_active && group.homeUpperSliderImages);
  const isCrowded = hasSlider && height < [0, 650, 800][countCustomButtons(design)];
  // While the offers are unknown, their place stays free, so that the logo doesn't appear there for a moment.
  const slider = hasSlider && offers?.length !== 0 ? sliderSize(windowSize) : null;
  return {
    isSimplified,
    slider,
    showsHeaderLogo: !isSimplified && width < 1500 && hasSlider && !!group.headerLogo,
    /** True if info messages are beside the content instead of covering the logo. */
    messagesBeside: width >= 1080,
    showsPoints: !!hasPoints && !isSimplified && !isCrowded,
    // Simplified home pages keep the upper half free for the background picture.
    logo: isSimplified ? { space: height / 2 } : logoSize(windowSize, group, !!slider),
    showsCustomButtons: height > (hasPoints ? 520 : 490),
    storeButtons: isSimplified || slider ? null : storeButtonsLayout(windowSize, group, stores, store),
  };
}

function storeButtonsLayout(
  { width, height }: WindowSize,
  group: GroupApp,
  stores: Store[] = [],
  store?: Store,
): StoreButtonsLayout | null {
  const isEnabled = group.store_change_catalog_buttons && stores.length > 1;
  if (!isEnabled || !store || store.virtual_store_change_hyper_categories_buttons) return null;
  if (group.pointsSystem) return null;
  if (group.images_select_store_quenvo && width > 700) {
    const span = stores.length !== 2 || width >= 1250 ? 3 : width > 950 ? 4 : 6;
    return height > 650 ? { display: 'pictures', span } : null;
  }
  return height > 600 ? { display: 'buttons', icons: height > 639 && width > 320 } : null;
}

/** Sizes in pixels. The keys are minimum heights of the window. */
type SizesByHeight = Record<number, number>;

const sizeAt = (height: number, sizes: SizesByHeight) =>
  Object.entries(sizes).findLast(([from]) => height >= Number(from))?.[1] ?? 0;

/** Maximum widths of the logo. The index is the number of custom buttons. */
const logoWidths: SizesByHeight[] = [
  { 0: 180, 550: 240, 751: 350 },
  { 591: 230, 751: 350 },
  { 620: 220, 751: 350 },
];
const logoWidthsWithPoints: SizesByHeight[] = [
  { 0: 180, 601: 240, 751: 350 },
  { 620: 180, 691: 260, 790: 350 },
  { 641: 180, 710: 230, 855: 350 },
];
const logoWidthsBelowPictures: SizesByHeight = { 801: 190, 830: 240, 870: 275, 970: 350 };
const spacesBelowSlider: SizesByHeight = { 700: 100, 801: 150, 901: 180 };

/** Returns `width`, the maximum width of the logo, or `space`, the height to leave free if no logo is shown. */
function logoSize(
  { width, height }: WindowSize,
  group: GroupApp,
  isBelowSlider: boolean,
): { width?: number; space?: number } {
  const {
    pointsSystem: hasPoints,
    images_select_store_quenvo: hasStorePictures,
    doNotShowHomeLogo,
    logosImages,
  } = group;
  if (isBelowSlider) return { space: hasPoints ? sizeAt(height, spacesBelowSlider) : 0 };

  const hasLogo = logosImages?.some(logo => logo.selected);
  const isBelowPictures = hasStorePictures && !hasPoints && width > 700;
  if (!hasLogo && isBelowPictures) return { space: height > 800 ? 0 : 250 };
  if (!hasLogo) return { space: height > 520 ? 150 : 75 };
  if (doNotShowHomeLogo) return {};

  const customButtonCount = countCustomButtons(group.design_settings);
  if (isBelowPictures) return { width: sizeAt(height, logoWidthsBelowPictures) };
  if (!hasPoints) return { width: height > 450 ? sizeAt(height, logoWidths[customButtonCount]) : 0 };
  if (width <= 330 || height <= 520) return { space: 70 };
  return { width: sizeAt(height, logoWidthsWithPoints[customButtonCount]) };
}
