/** A menu, the list and the cart side by side; a bar above list and cart; a bar above the list alone. */
export type CatalogView = 'browserCatalogLg' | 'browserCatalogMd' | 'mobileCatalog';

export interface CatalogLayout {
  view: CatalogView;
  /** Greatest width of the page's content, as a length. */
  gridMaxWidth: string;
  /** Height of what scrolls, in pixels. */
  scrollHeight: number;
  /** Window width from which the side menu stands beside the page. */
  menuMinWidth: number;
}

export interface LayoutConditions {
  width: number;
  height: number;
  /** Height at the top that belongs to the device. */
  inset: number;
  /** The store groups its categories. */
  grouped: boolean;
  /** The cart stands on its own page only. */
  hiddenCart: boolean;
  /** All categories show market cards. */
  market: boolean;
  /** Buttons in the header change the store. */
  storeButtons: boolean;
  /** The group wants such buttons, even with one store. */
  groupButtons: boolean;
  icons: boolean;
  /** One category shows at a time. */
  single: boolean;
}

type Flag = 'hiddenCart' | 'hiddenMarket' | 'icons' | 'single';
/** Pixels that what stands above the list needs, without and with store buttons. */
type Above = [alone: number, withButtons: number];

interface Step {
  /** Narrowest window. */
  from: number;
  view: CatalogView;
  width: number;
  /** What gives the grid the whole window. */
  wholeWindow?: Flag;
  above: Above;
  /** Instead of it, where the flag is set. */
  aboveWith?: [Flag, Above];
  buttons?: 'groupButtons';
}

const always = (height: number): Above => [height, height];

const plain: Step[] = [
  {
    from: 1500,
    view: 'browserCatalogLg',
    width: 1250,
    wholeWindow: 'hiddenCart',
    above: [25, 90],
    aboveWith: ['hiddenCart', [80, 110]],
  },
  {
    from: 1201,
    view: 'browserCatalogLg',
    width: 1200,
    wholeWindow: 'hiddenMarket',
    above: always(80),
    aboveWith: ['hiddenMarket', always(120)],
  },
  { from: 851, view: 'browserCatalogMd', width: 850, wholeWindow: 'hiddenMarket', above: [145, 155] },
  { from: 0, view: 'mobileCatalog', width: 700, above: [125, 130], aboveWith: ['icons', [135, 140]] },
];

const grouped: Step[] = [
  {
    from: 1600,
    view: 'browserCatalogLg',
    width: 1250,
    wholeWindow: 'hiddenMarket',
    above: [25, 90],
    aboveWith: ['hiddenMarket', [80, 150]],
  },
  { from: 1250, view: 'browserCatalogLg', width: 1250, wholeWindow: 'hiddenMarket', above: always(85) },
  {
    from: 901,
    view: 'browserCatalogMd',
    width: 900,
    wholeWindow: 'hiddenMarket',
    above: [145, 155],
    aboveWith: ['single', [195, 205]],
  },
  {
    from: 0,
    view: 'mobileCatalog',
    width: 750,
    wholeWindow: 'hiddenMarket',
    above: [130, 140],
    aboveWith: ['single', [175, 165]],
    buttons: 'groupButtons',
  },
];

export function catalogLayout(conditions: LayoutConditions): CatalogLayout {
  const { width, height, inset, hiddenCart, market, icons, single } = conditions;
  const hiddenMarket = hiddenCart && market;
  const flags: Record<Flag, boolean> = { hiddenCart, hiddenMarket, icons, single };
  const steps = conditions.grouped ? grouped : plain;
  const step = steps.find(({ from }) => width >= from) ?? steps[steps.length - 1];

  const above = step.aboveWith && flags[step.aboveWith[0]] ? step.aboveWith[1] : step.above;
  const taken = above[conditions[step.buttons ?? 'storeButtons'] ? 1 : 0];
  return {
    view: step.view,
    gridMaxWidth: step.wholeWindow && flags[step.wholeWindow] ? '100%' : `${step.width}px`,
    scrollHeight: height - taken - (step.view === 'mobileCatalog' ? inset : 0),
    menuMinWidth: conditions.grouped ? (hiddenMarket ? 3000 : 1600) : hiddenMarket ? 2000 : 1500,
  };
}
