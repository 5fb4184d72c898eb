import { type ColumnRule, gridColumns } from './columns';

it.each<[ColumnRule, number, Parameters<typeof gridColumns>[2], (number | undefined)[]]>([
  ['narrow card', 339, {}, [1, undefined]],
  ['narrow card', 340, {}, [2, undefined]],
  ['narrow card', 850, {}, [3, undefined]],
  ['wide card', 850, {}, [2, undefined]],
  ['narrow market', 899, {}, [3, 500]],
  ['narrow market', 899, { grouped: true }, [4, 650]],
  ['narrow market', 515, { hiddenCart: true }, [3, 500]],
  ['narrow market', 515, { hiddenCart: true, grouped: true }, [2, 330]],
  ['narrow market', 1100, { hiddenCart: true, grouped: true }, [4, 680]],
  ['wide market', 1920, {}, [3, 1150]],
  ['wide market', 1599, { hiddenCart: true }, [4, 780]],
  ['wide market', 1600, { hiddenCart: true }, [6, 1150]],
  ['recommended', 700, {}, [4, 680]],
])('%s at %i px, %j', (rule, width, around, columns) => {
  const { count, maxWidth } = gridColumns(rule, width, around);
  expect([count, maxWidth]).toEqual(columns);
});
