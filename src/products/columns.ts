/** Layout of a grid of product cards. */
export interface Columns {
  /** Cards per row. */
  count: number;
  /** True for small cards. */
  narrow?: boolean;
}

/** Cards per row, by minimum width of the window in pixels. */
type ColumnTable = [minWidth: number, count: number][];

const wideCards: ColumnTable = [[0, 2]];
const narrowCards: ColumnTable = [
  [0, 1],
  [340, 2],
  [480, 3],
  [650, 4],
  [850, 3],
];

const narrowMarket: ColumnTable = [
  [0, 1],
  [340, 2],
  [500, 3],
  [650, 4],
  [850, 3],
];
const narrowGroupedMarket: ColumnTable = [...narrowMarket.slice(0, 4), [900, 3]];

/** Tables with `WithoutCart` in their name are for pages that show no cart beside the products. */
const narrowMarketWithoutCart: ColumnTable = [
  [0, 1],
  [340, 2],
  [510, 3],
  [680, 4],
  [1000, 6],
];
const narrowGroupedMarketWithoutCart: ColumnTable = [
  [0, 1],
  [340, 2],
  [520, 3],
  [680, 4],
  [1101, 6],
];

const wideMarket: ColumnTable = [[0, 3]];
const wideMarketWithoutCart: ColumnTable = [
  [0, 4],
  [1600, 6],
];

const recommendedCards: ColumnTable = [
  [0, 1],
  [356, 2],
  [550, 3],
  [700, 4],
  [850, 3],
];

export type GridKind = 'narrow card' | 'wide card' | 'narrow market' | 'wide market' | 'recommended';

interface GridContext {
  hasHyperCategories?: boolean;
  /** True if all categories show market cards and no cart is shown beside them. */
  isMarketWithoutCart?: boolean;
}

function tableOf(gridKind: GridKind, { hasHyperCategories, isMarketWithoutCart }: GridContext): ColumnTable {
  if (gridKind === 'narrow card') return narrowCards;
  if (gridKind === 'wide card') return wideCards;
  if (gridKind === 'recommended') return recommendedCards;
  if (gridKind === 'wide market') return isMarketWithoutCart ? wideMarketWithoutCart : wideMarket;
  if (isMarketWithoutCart) return hasHyperCategories ? narrowGroupedMarketWithoutCart : narrowMarketWithoutCart;
  return hasHyperCategories ? narrowGroupedMarket : narrowMarket;
}

export const gridColumns = (gridKind: GridKind, width: number, context: GridContext = {}) =>
  tableOf(gridKind, context).findLast(([minWidth]) => width >= minWidth)![1];
