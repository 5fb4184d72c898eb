/** How product cards stand side by side. */
export interface Columns {
  /** Cards in a row. */
  count: number;
  /** Pixels at most, for all of them together. */
  maxWidth?: number;
  /** Each is drawn small. */
  narrow?: boolean;
}

/** From which width of the window on so many cards stand in a row. */
type Table = [from: number, count: number, maxWidth?: number][];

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
  [340, 2, 340],
  [500, 3, 500],
  [650, 4, 650],
  [850, 3, 500],
];
const narrowGroupedMarket: Table = [...narrowMarket.slice(0, 4), [900, 3, 500]];

/** No cart stands beside the list. */
const narrowMarketAlone: Table = [
  [0, 1, 340],
  [340, 2, 330],
  [510, 3, 500],
  [680, 4, 680],
  [1000, 6, 1000],
];
const narrowGroupedMarketAlone: Table = [
  [0, 1],
  [340, 2, 330],
  [520, 3, 500],
  [680, 4, 680],
  [1101, 6, 1000],
];

const wideMarket: Table = [[0, 3, 1150]];
const wideMarketAlone: Table = [
  [0, 4, 780],
  [1600, 6, 1150],
];

const recommended: Table = [
  [0, 1],
  [356, 2, 350],
  [550, 3, 500],
  [700, 4, 680],
  [850, 3, 760],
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

export function gridColumns(rule: ColumnRule, width: number, around: Surroundings = {}): Columns {
  const [, count, maxWidth] = tableOf(rule, around).findLast(([from]) => width >= from)!;
  return { count, maxWidth };
}
