import type { Product } from '../core/records/product';
import { detailsPopupOptions } from './details-popup-options';

const image = { true: { '16x9': { path: 'soup' } } };
const square = { image, squareImageDesign: true };

it.each<[Partial<Product>, number, string]>([
  [{ num_of_options: 1 }, 1440, 'Small'],
  [{ num_of_options: 0, image, noImageProduct: true }, 1440, 'Small'],
  [{ num_of_options: 2 }, 1440, ''],
  [{}, 1440, ''],
  [{ num_of_options: 3, image }, 390, 'Big'],
  [{ num_of_options: 3, noImageProduct: false }, 390, 'Big'],
  [{ num_of_options: 1, ...square, fullWidthSquareImage: true }, 390, 'SquareImageDesignNoOptions'],
  [{ num_of_options: 3, ...square }, 1200, 'BigSquareImageDesign'],
  [{ num_of_options: 3, ...square }, 1199, ''],
])(
  'chooses the design of the details popup by picture, number of options and window width: %j, %d px, "%s"',
  (fields, width, look) => {
    expect(detailsPopupOptions({ product_id: 'soup', ...fields }, width).cssClass).toBe(`productDetailsModal${look}`);
  },
);
