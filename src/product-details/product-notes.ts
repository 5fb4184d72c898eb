import { euro } from '../core/euro';
import type { OrderType } from '../core/records/delivery';
import type { GroupApp } from '../core/records/group';
import type { Product } from '../core/records/product';
import type { Store } from '../core/records/store';
import { formatDecimals, isSet } from '../products/prices/prices';

/** Note shown above the options. */
export interface Note {
  /** Translation key; `amount` and `suffix` follow its text. */
  text: string;
  amount?: string;
  suffix?: string;
  isWarning?: boolean;
}

interface NoteContext {
  store?: Store | null;
  group?: GroupApp | null;
  /** Tax on the product's plastic wrappers; 0 if the group shows prices without this tax. */
  fee: number;
}

export function productNotes(product: Product, { store, group, fee }: NoteContext): Note[] {
  const earnsNoPoints =
    product.pointsSystemException && group?.pointsSystem && store?.overridePromoItemsForPointsSystem;
  const wrapperCount = !fee && product.plasticWrapperTax && Number(product.plasticWrapperTaxWeight);
  return [
    discountNote(product),
    earnsNoPoints && {
      text: 'cart.cart-components.cart-list.cart-list-product-item.product-is-point-exception',
      isWarning: true,
    },
    fee && {
      text: 'product-details.in-product-will-be-applied-enviromental-fee',
      amount: euro(formatDecimals(fee, 2)),
      suffix: 'product-details.with-vat-24-percent',
      isWarning: true,
    },
    wrapperCount && {
      text: `product-details.tax-for-${wrapperCount === 2 ? 'two' : 'one'}-plastic-wrappers`,
    },
  ].filter(note => !!note);
}

/** Returns a note for products with a reduced price: coupons and discounts don't apply to them. */
function discountNote(product: Product): Note | undefined {
  const { promo, category, tags, promo_onlydelivery, promo_onlytakeaway, promo_onlydinein } = product;
  const noDiscounts = 'product-details.product-not-get-coupons-or-discounts';
  if (promo || category?.promo) {
    return { text: tags?.deal ? 'product-details.product-already-promo-not-get-coupons-or-discounts' : noDiscounts };
  }
  const orderTypes = [
    promo_onlydelivery && 'delivery',
    promo_onlytakeaway && 'takeaway',
    promo_onlydinein && 'dinein',
  ].filter(Boolean);
  if (!orderTypes.length) return undefined;
  return {
    text:
      orderTypes.length === 3
        ? noDiscounts
        : `product-details.product-not-get-coupons-or-discount-on-${orderTypes.join('-')}`,
  };
}

/**
 * For each order type: the price fields that must all be empty, then the fields with a text to show instead. The first
 * text found is used.
 */
const substitutes = {
  none: [['price'], ['virtual_price']],
  delivery: [['price'], ['virtual_price']],
  takeaway: [
    ['price_takeaway', 'price'],
    ['virtual_price_takeaway', 'virtual_price'],
  ],
  dinein: [['price_dinein'], ['virtual_price_dinein', 'virtual_price']],
  altdinein: [
    ['price_alt_dinein', 'price_dinein'],
    ['virtual_price_alt_dinein', 'virtual_price_dinein', 'virtual_price'],
  ],
} as const;

/** Returns the text shown instead of a missing price, such as "From 16€ a kilo"; `undefined` if there is a price. */
export function substitutePrice(product: Product, orderType: OrderType | null): string | undefined {
  const [prices, texts] = substitutes[orderType ?? 'none'];
  if (prices.some(price => isSet(product[price]))) return undefined;
  return texts.map(text => product[text]).find(Boolean);
}

interface ButtonPriceParts {
  total?: string;
  fee: number;
  gift?: boolean;
  decimals?: Store['decimalPlacesPrices'];
}

/** Returns the price on the button that adds the product; empty for gifts. */
export function buttonPrice({ total, fee, gift, decimals }: ButtonPriceParts): string {
  if (gift || !total || ['0', '0.00'].includes(total)) return '';
  return euro(fee ? formatDecimals(Number(total) + fee, decimals) : total);
}
