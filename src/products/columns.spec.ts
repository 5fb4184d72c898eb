import { type GridKind, gridColumns } from './columns';

it.each<[GridKind, number, Parameters<typeof gridColumns>[2], number]>([
  ['narrow card', 339, {}, 1],
  ['narrow card', 340, {}, 2],
  ['narrow card', 850, {}, 3],
  ['wide card', 850, {}, 2],
  ['narrow market', 899, {}, 3],
  ['narrow market', 899, { hasHyperCategories: true }, 4],
  ['narrow market', 515, { isMarketWithoutCart: true }, 3],
  ['narrow market', 515, { isMarketWithoutCart: true, hasHyperCategories: true }, 2],
  ['narrow market', 1100, { isMarketWithoutCart: true, hasHyperCategories: true }, 4],
  ['wide market', 1920, {}, 3],
  ['wide market', 1599, { isMarketWithoutCart: true }, 4],
  ['wide market', 1600, { isMarketWithoutCart: true }, 6],
  ['recommended', 700, {}, 4],
])(
  'returns the number of columns for the card layout "%s" in a window of %i px with %j',
  (gridKind, width, context, columns) => {
    expect(gridColumns(gridKind, width, context)).toBe(columns);
  },
);
