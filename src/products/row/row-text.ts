import type { OrderType } from '../../core/records/delivery';
import type { Product } from '../../core/records/product';
import { onlyForKey } from '../availability/availability';
import { firstByOrderType } from '../prices/prices';

/** Short lines about the options, which go on from the description. */
export const optionLines = (product: Product, orderType: OrderType | null) =>
  firstByOrderType(orderType, suffix =>
    suffix === '_alt_dinein' ? undefined : product[`showOptionInDescription${suffix}`],
  );

/** So many lines of a description show in a narrow row; badges need the room of one. */
export const roomForText = (product: Product, orderType: OrderType | null) =>
  Object.values(product.tags ?? {}).some(Boolean) || onlyForKey(product, orderType) ? 2 : 3;
