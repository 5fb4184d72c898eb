import type { GroupApp, GroupDesign } from '../core/records/group';
import type { Store } from '../core/records/store';

export interface WindowSize {
  width: number;
  height: number;
}

/** How many buttons of its own the group puts above those for ordering. */
function customButtons(design?: GroupDesign) {
  const { active, button_one, button_two } = design?.customHomepageButtons ?? {};
  return active ? [button_one, button_two].filter(button => button?.active).length : 0;
}

/** How the customer changes the store. */
interface StoreLook {
  as: 'pictures' | 'buttons';
  /** Columns of twelve that a picture takes. */
  span?: number;
  icons?: boolean;
}

export type HomeLayout = ReturnType<typeof homeLayout>;

const isTurning = (group: GroupApp) => !!(group.homepage_upper_slider_active && group.homeUpperSliderImages?.length);

/** What fits on the home page of a group. The less important gives way to the buttons; only low windows scroll. */
export function homeLayout(window: WindowSize, group: GroupApp, stores: Store[] = [], store?: Store) {
  const { width, height } = window;
  const { design_settings: design, pointsSystem: points } = group;
  const simplified = !!design?.simplified_homepage;
  const hasSlider = !!(group.homepage_upper_slider_active && group.homeUpperSliderImages);
  const crowded = hasSlider && height < [0, 650, 800][customButtons(design)];
  return {
    simplified,
    headerLogo: !simplified && width < 1500 && hasSlider && !!group.headerLogo,
    /** Info messages stand beside the content, not within it. */
    messagesBeside: width >= 1080,
    points: !!points && !simplified && !crowded,
    logo: simplified ? null : logoPlace(window, group),
    customButtons: height > (points ? 520 : 490),
    stores: simplified ? null : storeSwitch(window, group, stores, store),
  };
}

function storeSwitch({ width, height }: WindowSize, group: GroupApp, stores: Store[], store?: Store): StoreLook | null {
  const wanted = group.store_change_catalog_buttons && stores.length > 1;
  if (!wanted || !store || store.virtual_store_change_hyper_categories_buttons) return null;
  if (group.pointsSystem || isTurning(group)) return null;
  if (group.images_select_store_quenvo && width > 700) {
    const span = stores.length !== 2 || width >= 1250 ? 3 : width > 950 ? 4 : 6;
    return height > 650 ? { as: 'pictures', span } : null;
  }
  return height > 600 ? { as: 'buttons', icons: height > 639 && width > 320 } : null;
}

/** Pixels by the height of the window from which they hold. */
type Steps = Record<number, number>;

const stepAt = (height: number, steps: Steps) =>
  Object.entries(steps).findLast(([from]) => height >= Number(from))?.[1] ?? 0;

/** Greatest width of the logo beside none, one and two buttons of the group's own. */
const logoWidths: Steps[] = [
  { 0: 180, 550: 240, 751: 350 },
  { 591: 230, 751: 350 },
  { 620: 220, 751: 350 },
];
const logoWidthsWithPoints: Steps[] = [
  { 0: 180, 601: 240, 751: 350 },
  { 620: 180, 691: 260, 790: 350 },
  { 641: 180, 710: 230, 855: 350 },
];
const logoWidthsBelowPictures: Steps = { 801: 190, 830: 240, 870: 275, 970: 350 };
const spacesBelowSlider: Steps = { 700: 100, 801: 150, 901: 180 };

/** The greatest width of the logo, or the height that stays free in its place. */
function logoPlace({ width, height }: WindowSize, group: GroupApp): { width?: number; space?: number } {
  const { pointsSystem: points, images_select_store_quenvo: pictures, doNotShowHomeLogo, logosImages } = group;
  if (isTurning(group)) return { space: points ? stepAt(height, spacesBelowSlider) : 0 };

  const hasLogo = logosImages?.some(logo => logo.selected);
  const belowPictures = pictures && !points && width > 700;
  if (!hasLogo && belowPictures) return { space: height > 800 ? 0 : 250 };
  if (!hasLogo) return { space: height > 520 ? 150 : 75 };
  if (doNotShowHomeLogo) return {};

  const buttons = customButtons(group.design_settings);
  if (belowPictures) return { width: stepAt(height, logoWidthsBelowPictures) };
  if (!points) return { width: height > 450 ? stepAt(height, logoWidths[buttons]) : 0 };
  if (width <= 330 || height <= 520) return { space: 70 };
  return { width: stepAt(height, logoWidthsWithPoints[buttons]) };
}
