/** Wide: menu, list and cart side by side. Medium: list and cart below a bar. Mobile: only the list below a bar. */
export type CatalogView = 'browserCatalogLg' | 'browserCatalogMd' | 'mobileCatalog';

export interface CatalogLayout {
  view: CatalogView;
  /** Maximum width of the page's content, as a CSS length. */
  gridMaxWidth: string;
  /** Height of the scrolling part in pixels. */
  scrollHeight: number;
  /** Minimum window width for the side menu beside the page. */
  menuMinWidth: number;
}

export interface LayoutConditions {
  width: number;
  height: number;
  /** Height of the device's safe area at the top. */
  inset: number;
  /** The store has groups of categories. */
  hasGroups: boolean;
  /** The cart is only shown on its own page. */
  hiddenCart: boolean;
  /** All categories use `market` cards. */
  market: boolean;
  /** The header has buttons to change the store. */
  storeButtons: boolean;
  /** The group has activated the buttons to change the store. They only show if the group has several stores. */
  groupButtons: boolean;
  icons: boolean;
  /** The list shows one category at a time. */
  showsOneCategory: boolean;
}

type Flag = 'hiddenCart' | 'hiddenMarket' | 'icons' | 'showsOneCategory';
/** Height in pixels above the list, without and with store buttons. */
type HeightAbove = [alone: number, withButtons: number];

interface Step {
  /** Minimum window width. */
  from: number;
  view: CatalogView;
  width: number;
  /** Condition under which the content is as wide as the window. */
  wholeWindow?: Flag;
  heightAbove: HeightAbove;
  /** Replaces `heightAbove` if the flag is set. */
  heightWithFlag?: [Flag, HeightAbove];
  buttons?: 'groupButtons';
}

const sameHeight = (height: number): HeightAbove => [height, height];

const stepsWithoutGroups: Step[] = [
  {
    from: 1500,
    view: 'browserCatalogLg',
    width: 1250,
    wholeWindow: 'hiddenCart',
    heightAbove: [25, 90],
    heightWithFlag: ['hiddenCart', [80, 110]],
  },
  {
    from: 1201,
    view: 'browserCatalogLg',
    width: 1200,
    wholeWindow: 'hiddenMarket',
    heightAbove: sameHeight(80),
    heightWithFlag: ['hiddenMarket', sameHeight(120)],
  },
  { from: 851, view: 'browserCatalogMd', width: 850, wholeWindow: 'hiddenMarket', heightAbove: [145, 155] },
  { from: 0, view: 'mobileCatalog', width: 700, heightAbove: [125, 130], heightWithFlag: ['icons', [135, 140]] },
];

const stepsWithGroups: Step[] = [
  {
    from: 1600,
    view: 'browserCatalogLg',
    width: 1250,
    wholeWindow: 'hiddenMarket',
    heightAbove: [25, 90],
    heightWithFlag: ['hiddenMarket', [80, 150]],
  },
  { from: 1250, view: 'browserCatalogLg', width: 1250, wholeWindow: 'hiddenMarket', heightAbove: sameHeight(85) },
  {
    from: 901,
    view: 'browserCatalogMd',
    width: 900,
    wholeWindow: 'hiddenMarket',
    heightAbove: [145, 155],
    heightWithFlag: ['showsOneCategory', [195, 205]],
  },
  {
    from: 0,
    view: 'mobileCatalog',
    width: 750,
    wholeWindow: 'hiddenMarket',
    heightAbove: [130, 140],
    heightWithFlag: ['showsOneCategory', [175, 165]],
    buttons: 'groupButtons',
  },
];

export function catalogLayout(conditions: LayoutConditions): CatalogLayout {
  const { width, height, inset, hiddenCart, market, icons, showsOneCategory } = conditions;
  const hiddenMarket = hiddenCart && market;
  const flags: Record<Flag, boolean> = { hiddenCart, hiddenMarket, icons, showsOneCategory };
  const steps = conditions.hasGroups ? stepsWithGroups : stepsWithoutGroups;
  const step = steps.find(({ from }) => width >= from) ?? steps[steps.length - 1];

  const heightAbove = step.heightWithFlag && flags[step.heightWithFlag[0]] ? step.heightWithFlag[1] : step.heightAbove;
  const usedHeight = heightAbove[conditions[step.buttons ?? 'storeButtons'] ? 1 : 0];
  return {
    view: step.view,
    gridMaxWidth: step.wholeWindow && flags[step.wholeWindow] ? '100%' : `${step.width}px`,
    scrollHeight: height - usedHeight - (step.view === 'mobileCatalog' ? inset : 0),
    menuMinWidth: conditions.hasGroups ? (hiddenMarket ? 3000 : 1600) : hiddenMarket ? 2000 : 1500,
  };
}
