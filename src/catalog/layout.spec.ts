import { type LayoutConditions, catalogLayout } from './layout';

const off = { inset: 0, hiddenCart: false, market: false, storeButtons: false, groupButtons: false };
const base: LayoutConditions = {
  ...off,
  width: 1550,
  height: 1000,
  hasGroups: false,
  icons: false,
  showsOneCategory: false,
};

it.each<[Partial<LayoutConditions>, string, string, number, number]>([
  [{ width: 1550 }, 'browserCatalogLg', '1250px', 975, 1500],
  [{ width: 1500, storeButtons: true }, 'browserCatalogLg', '1250px', 910, 1500],
  [{ width: 1500, hiddenCart: true }, 'browserCatalogLg', '100%', 920, 1500],
  [{ width: 1500, hiddenCart: true, storeButtons: true }, 'browserCatalogLg', '100%', 890, 1500],
  [{ width: 1499, hiddenCart: true }, 'browserCatalogLg', '1200px', 920, 1500],
  [{ width: 1499, hiddenCart: true, market: true }, 'browserCatalogLg', '100%', 880, 2000],
  [{ width: 1201 }, 'browserCatalogLg', '1200px', 920, 1500],
  [{ width: 1200 }, 'browserCatalogMd', '850px', 855, 1500],
  [{ width: 1000, height: 900, storeButtons: true }, 'browserCatalogMd', '850px', 745, 1500],
  [{ width: 851, hiddenCart: true, market: true }, 'browserCatalogMd', '100%', 855, 2000],
  [{ width: 850, hiddenCart: true, market: true }, 'mobileCatalog', '700px', 875, 2000],
  [{ width: 400, height: 700, icons: true, inset: 20 }, 'mobileCatalog', '700px', 545, 1500],
  [{ width: 400, height: 100 }, 'mobileCatalog', '700px', -25, 1500],

  [{ hasGroups: true }, 'browserCatalogLg', '1250px', 915, 1600],
  [{ hasGroups: true, width: 1600 }, 'browserCatalogLg', '1250px', 975, 1600],
  [{ hasGroups: true, width: 1600, hiddenCart: true }, 'browserCatalogLg', '1250px', 975, 1600],
  [
    { hasGroups: true, width: 1600, hiddenCart: true, market: true, storeButtons: true },
    'browserCatalogLg',
    '100%',
    850,
    3000,
  ],
  [{ hasGroups: true, width: 1250 }, 'browserCatalogLg', '1250px', 915, 1600],
  [{ hasGroups: true, width: 1249, showsOneCategory: true }, 'browserCatalogMd', '900px', 805, 1600],
  [{ hasGroups: true, width: 901, storeButtons: true }, 'browserCatalogMd', '900px', 845, 1600],
  [{ hasGroups: true, width: 900 }, 'mobileCatalog', '750px', 870, 1600],
  // `groupButtons` makes the list 10 pixels higher, even if a single store needs no buttons.
  [{ hasGroups: true, width: 800, showsOneCategory: true, groupButtons: true }, 'mobileCatalog', '750px', 835, 1600],
  [{ hasGroups: true, width: 800, showsOneCategory: true }, 'mobileCatalog', '750px', 825, 1600],
])('under the conditions %j, uses the layout %s', (conditions, view, gridMaxWidth, scrollHeight, menuMinWidth) => {
  expect(catalogLayout({ ...base, ...conditions })).toEqual({ view, gridMaxWidth, scrollHeight, menuMinWidth });
});
