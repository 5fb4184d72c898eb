import { type LayoutConditions, catalogLayout } from './layout';

const off = {
  topInset: 0,
  isCartHidden: false,
  hasMarketCards: false,
  hasStoreButtons: false,
  areStoreButtonsActive: false,
};
const base: LayoutConditions = {
  ...off,
  width: 1550,
  height: 1000,
  hasHyperCategories: false,
  hasIcons: false,
  showsOneCategory: false,
};

it.each<[Partial<LayoutConditions>, string, string, number, number]>([
  [{ width: 1550 }, 'browserCatalogLg', '1250px', 975, 1500],
  [{ width: 1500, hasStoreButtons: true }, 'browserCatalogLg', '1250px', 910, 1500],
  [{ width: 1500, isCartHidden: true }, 'browserCatalogLg', '100%', 920, 1500],
  [{ width: 1500, isCartHidden: true, hasStoreButtons: true }, 'browserCatalogLg', '100%', 890, 1500],
  [{ width: 1499, isCartHidden: true }, 'browserCatalogLg', '1200px', 920, 1500],
  [{ width: 1499, isCartHidden: true, hasMarketCards: true }, 'browserCatalogLg', '100%', 880, 2000],
  [{ width: 1201 }, 'browserCatalogLg', '1200px', 920, 1500],
  [{ width: 1200 }, 'browserCatalogMd', '850px', 855, 1500],
  [{ width: 1000, height: 900, hasStoreButtons: true }, 'browserCatalogMd', '850px', 745, 1500],
  [{ width: 851, isCartHidden: true, hasMarketCards: true }, 'browserCatalogMd', '100%', 855, 2000],
  [{ width: 850, isCartHidden: true, hasMarketCards: true }, 'mobileCatalog', '700px', 875, 2000],
  [{ width: 400, height: 700, hasIcons: true, topInset: 20 }, 'mobileCatalog', '700px', 545, 1500],
  [{ width: 400, height: 100 }, 'mobileCatalog', '700px', -25, 1500],

  [{ hasHyperCategories: true }, 'browserCatalogLg', '1250px', 915, 1600],
  [{ hasHyperCategories: true, width: 1600 }, 'browserCatalogLg', '1250px', 975, 1600],
  [{ hasHyperCategories: true, width: 1600, isCartHidden: true }, 'browserCatalogLg', '1250px', 975, 1600],
  [
    { hasHyperCategories: true, width: 1600, isCartHidden: true, hasMarketCards: true, hasStoreButtons: true },
    'browserCatalogLg',
    '100%',
    850,
    3000,
  ],
  [{ hasHyperCategories: true, width: 1250 }, 'browserCatalogLg', '1250px', 915, 1600],
  [{ hasHyperCategories: true, width: 1249, showsOneCategory: true }, 'browserCatalogMd', '900px', 805, 1600],
  [{ hasHyperCategories: true, width: 901, hasStoreButtons: true }, 'browserCatalogMd', '900px', 845, 1600],
  [{ hasHyperCategories: true, width: 900 }, 'mobileCatalog', '750px', 870, 1600],
  // `areStoreButtonsActive` makes the list 10 pixels taller, even while the buttons are hidden.
  [
    { hasHyperCategories: true, width: 800, showsOneCategory: true, areStoreButtonsActive: true },
    'mobileCatalog',
    '750px',
    835,
    1600,
  ],
  [{ hasHyperCategories: true, width: 800, showsOneCategory: true }, 'mobileCatalog', '750px', 825, 1600],
])(
  'under the conditions %j, shows the catalog in the layout %s',
  (conditions, view, gridMaxWidth, scrollHeight, menuMinWidth) => {
    expect(catalogLayout({ ...base, ...conditions })).toEqual({ view, gridMaxWidth, scrollHeight, menuMinWidth });
  },
);
