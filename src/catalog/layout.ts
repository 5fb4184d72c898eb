/** Wide: menu, list and cart side by side. Medium: list and cart below a bar. Mobile: only the list below a bar. */
export type CatalogView = 'browserCatalogLg' | 'browserCatalogMd' | 'mobileCatalog';

export interface CatalogLayout {
  view: CatalogView;
  /** Maximum width of the page's content, as a CSS length. */
  gridMaxWidth: string;
  /** Height of the product list in pixels. */
  scrollHeight: number;
  /** Minimum window width for the side menu beside the page. */
  menuMinWidth: number;
}

export interface LayoutConditions {
  width: number;
  height: number;
  /** Height of the device's safe area at the top. */
  topInset: number;
  hasHyperCategories: boolean;
  /** True if the cart is shown only on its own page. */
  isCartHidden: boolean;
  /** True if all categories show their products in the design `market`. */
  hasMarketCards: boolean;
  /** True if the header has buttons to change the store. */
  hasStoreButtons: boolean;
  /** True if the group has activated the buttons to change the store. They are hidden if it has only one store. */
  areStoreButtonsActive: boolean;
  hasIcons: boolean;
  showsOneCategory: boolean;
}

type Flag = 'isCartHidden' | 'isMarketWithoutCart' | 'hasIcons' | 'showsOneCategory';
/** Height in pixels above the list, without and with store buttons. */
type HeightAbove = [alone: number, withButtons: number];

interface Breakpoint {
  minWindowWidth: number;
  view: CatalogView;
  contentWidth: number;
  /** Condition under which the content is as wide as the window. */
  fullWidthIf?: Flag;
  heightAbove: HeightAbove;
  /** Replaces `heightAbove` if the flag is set. */
  heightAboveIf?: [Flag, HeightAbove];
  /** Condition under which the second height of `heightAbove` applies; `hasStoreButtons` by default. */
  buttonCondition?: 'areStoreButtonsActive';
}

const sameHeight = (height: number): HeightAbove => [height, height];

const breakpoints: Breakpoint[] = [
  {
    minWindowWidth: 1500,
    view: 'browserCatalogLg',
    contentWidth: 1250,
    fullWidthIf: 'isCartHidden',
    heightAbove: [25, 90],
    heightAboveIf: ['isCartHidden', [80, 110]],
  },
  {
    minWindowWidth: 1201,
    view: 'browserCatalogLg',
    contentWidth: 1200,
    fullWidthIf: 'isMarketWithoutCart',
    heightAbove: sameHeight(80),
    heightAboveIf: ['isMarketWithoutCart', sameHeight(120)],
  },
  {
    minWindowWidth: 851,
    view: 'browserCatalogMd',
    contentWidth: 850,
    fullWidthIf: 'isMarketWithoutCart',
    heightAbove: [145, 155],
  },
  {
    minWindowWidth: 0,
    view: 'mobileCatalog',
    contentWidth: 700,
    heightAbove: [125, 130],
    heightAboveIf: ['hasIcons', [135, 140]],
  },
];

const hyperCategoryBreakpoints: Breakpoint[] = [
  {
    minWindowWidth: 1600,
    view: 'browserCatalogLg',
    contentWidth: 1250,
    fullWidthIf: 'isMarketWithoutCart',
    heightAbove: [25, 90],
    heightAboveIf: ['isMarketWithoutCart', [80, 150]],
  },
  {
    minWindowWidth: 1250,
    view: 'browserCatalogLg',
    contentWidth: 1250,
    fullWidthIf: 'isMarketWithoutCart',
    heightAbove: sameHeight(85),
  },
  {
    minWindowWidth: 901,
    view: 'browserCatalogMd',
    contentWidth: 900,
    fullWidthIf: 'isMarketWithoutCart',
    heightAbove: [145, 155],
    heightAboveIf: ['showsOneCategory', [195, 205]],
  },
  {
    minWindowWidth: 0,
    view: 'mobileCatalog',
    contentWidth: 750,
    fullWidthIf: 'isMarketWithoutCart',
    heightAbove: [130, 140],
    heightAboveIf: ['showsOneCategory', [175, 165]],
    buttonCondition: 'areStoreButtonsActive',
  },
];

export function catalogLayout(conditions: LayoutConditions): CatalogLayout {
  const { width, height, topInset, isCartHidden, hasMarketCards, hasIcons, showsOneCategory } = conditions;
  const isMarketWithoutCart = isCartHidden && hasMarketCards;
  const flags: Record<Flag, boolean> = { isCartHidden, isMarketWithoutCart, hasIcons, showsOneCategory };
  const candidates = conditions.hasHyperCategories ? hyperCategoryBreakpoints : breakpoints;
  const breakpoint =
    candidates.find(({ minWindowWidth }) => width >= minWindowWidth) ?? candidates[candidates.length - 1];

  const heightAbove =
    breakpoint.heightAboveIf && flags[breakpoint.heightAboveIf[0]]
      ? breakpoint.heightAboveIf[1]
      : breakpoint.heightAbove;
  const usedHeight = heightAbove[conditions[breakpoint.buttonCondition ?? 'hasStoreButtons'] ? 1 : 0];
  return {
    view: breakpoint.view,
    gridMaxWidth: breakpoint.fullWidthIf && flags[breakpoint.fullWidthIf] ? '100%' : `${breakpoint.contentWidth}px`,
    scrollHeight: height - usedHeight - (breakpoint.view === 'mobileCatalog' ? topInset : 0),
    menuMinWidth: conditions.hasHyperCategories
      ? isMarketWithoutCart
        ? 3000
        : 1600
      : isMarketWithoutCart
        ? 2000
        : 1500,
  };
}
