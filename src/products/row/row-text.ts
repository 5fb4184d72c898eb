import type { OrderType } from '../../core/records/delivery';
import type { Product } from '../../core/records/product';
import { wrongOrderTypeKey } from '../availability/availability';
import { firstByOrderType } from '../prices/prices';

/** Returns short texts about the options, shown after the description. */
export const optionLines = (product: Product, orderType: OrderType | null) =>
  firstByOrderType(orderType, suffix =>
    suffix === '_alt_dinein' ? undefined : product[`showOptionInDescription${suffix}`],
  );

/** Returns the number of description lines in a narrow row: one fewer if the row also shows badges. */
export const maxDescriptionLines = (product: Product, orderType: OrderType | null) =>
  Object.values(product.tags ?? {}).some(Boolean) || wrongOrderTypeKey(product, orderType) ? 2 : 3;
