/** How product cards stand side by side. */
export interface Columns {
  /** Cards in a row. */
  count: number;
  /** Each is drawn small. */
  narrow?: boolean;
}

/** From which width of the window on so many cards stand in a row. */
type Table = [from: number, count: number][];

const wideCards: Table = [[0, 2]];
const narrowCards: Table = [
  [0, 1],
  [340, 2],
  [480, 3],
  [650, 4],
  [850, 3],
];

const narrowMarket: Table = [
  [0, 1],
  [340, 2],
  [500, 3],
  [650, 4],
  [850, 3],
];
const narrowGroupedMarket: Table = [...narrowMarket.slice(0, 4), [900, 3]];

/** No cart stands beside the list. */
const narrowMarketAlone: Table = [
  [0, 1],
  [340, 2],
  [510, 3],
  [680, 4],
  [1000, 6],
];
const narrowGroupedMarketAlone: Table = [
  [0, 1],
  [340, 2],
  [520, 3],
  [680, 4],
  [1101, 6],
];

const wideMarket: Table = [[0, 3]];
const wideMarketAlone: Table = [
  [0, 4],
  [1600, 6],
];

const recommended: Table = [
  [0, 1],
  [356, 2],
  [550, 3],
  [700, 4],
  [850, 3],
];

export type ColumnRule = 'narrow card' | 'wide card' | 'narrow market' | 'wide market' | 'recommended';

interface Surroundings {
  /** The catalog has hyper-categories. */
  grouped?: boolean;
  /** All categories show market cards, and no cart stands beside them. */
  hiddenCart?: boolean;
}

function tableOf(rule: ColumnRule, { grouped, hiddenCart }: Surroundings): Table {
  if (rule === 'narrow card') return narrowCards;
  if (rule === 'wide card') return wideCards;
  if (rule === 'recommended') return recommended;
  if (rule === 'wide market') return hiddenCart ? wideMarketAlone : wideMarket;
  if (hiddenCart) return grouped ? narrowGroupedMarketAlone : narrowMarketAlone;
  return grouped ? narrowGroupedMarket : narrowMarket;
}

export const gridColumns = (rule: ColumnRule, width: number, around: Surroundings = {}) =>
  tableOf(rule, around).findLast(([from]) => width >= from)![1];
