import { sumBy } from 'es-toolkit';
import type { FreshProductRequest } from '../src/core/data/requests';
import type { Product } from '../src/core/records/product';
import type { ApiCall } from './call';
import { productFile } from './catalog';
import type { DemoState } from './state';

/** Returns the current stock of a product, since the product's file contains only the initial stock. */
export function currentStock({ body, state, now }: ApiCall<FreshProductRequest>) {
  const { store_id, product_id, language_code } = body;
  const { productDetails: product } = productFile(store_id, product_id, language_code ?? '', new Date(now));
  if (!product) return { success: false, comment_id: 'errorMessages.general_error' };
  return { success: true, product: stockOf(product, store_id, state) };
}

export function stockOf(product: Product, store_id: string, { orders }: DemoState): Partial<Product> {
  if (!product.availability_stock_enabled) return {};
  const lines = orders
    .filter(order => order.store_id === store_id && order.status !== 'canceled')
    .flatMap(order => order.products ?? []);
  const soldQuantity = sumBy(
    lines.filter(line => line.product_id === product.product_id),
    line => line.quantity ?? 1,
  );
  const availability_stock = Math.max(0, Number(product.availability_stock) - soldQuantity);
  return { availability_stock, availableTotal: !!product.availableTotal && availability_stock > 0 };
}
