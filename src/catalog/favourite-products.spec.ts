import type { Category } from '../core/records/catalog';
import type { Product } from '../core/records/product';
import { favouritesIn, searchFavourites } from './favourite-products';

const product = (product_id: string, name = product_id, description?: string) =>
  ({ product_id, name, description }) as Product;
const categories = [
  { category_id: 'offers', products: [product('soup', 'Soup of the day'), product('pie')] },
  { category_id: 'empty' },
  { category_id: 'mains', products: [product('soup', 'Soup'), product('fish'), product('stew')] },
] as Category[];
const names = (products: Product[]) => products.map(({ name }) => name);

it('lists favourites in the order of the catalog, without duplicates', () => {
  const liked = ['stew', 'no-longer-made', 'soup'].map(product_id => ({ product_id }));
  expect(names(favouritesIn(categories, liked))).toEqual(['Soup of the day', 'stew']);
  expect(favouritesIn(categories, [])).toEqual([]);
});

it.each([
  ['CAF', ['Café au lait']],
  ['Milk', ['Café au lait', 'Cocoa']],
  ['cafe ', ['Café au lait']],
  ['νερο', ['Νερό']],
  ['', ['Café au lait', 'Cocoa', 'Νερό']],
])('a search for "%s" finds the favourites %j', (term, found) => {
  const menu = [
    product('1', 'Café au lait', 'with hot milk'),
    product('2', 'Cocoa', 'MILK, chocolate'),
    product('3', 'Νερό'),
  ];
  expect(names(searchFavourites(menu, term))).toEqual(found);
});
