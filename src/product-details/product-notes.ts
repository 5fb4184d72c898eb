import { euro } from '../core/euro';
import type { OrderType } from '../core/records/delivery';
import type { GroupApp } from '../core/records/group';
import type { Product } from '../core/records/product';
import type { Store } from '../core/records/store';
import { fixed, isSet } from '../products/prices/prices';

/** Something to know before the product is chosen. */
export interface Note {
  /** A key of the dictionaries, with what stands before and after its text. */
  text: string;
  amount?: string;
  suffix?: string;
  isWarning?: boolean;
}

interface NoteContext {
  store?: Store | null;
  group?: GroupApp | null;
  /** What is charged for its wrappers with its price. */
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
      warns: true,
    },
    fee && {
      text: 'product-details.in-product-will-be-applied-enviromental-fee',
      amount: euro(fixed(fee, 2)),
      more: 'product-details.with-vat-24-percent',
      warns: true,
    },
    wrapperCount && {
      text: `product-details.tax-for-${wrapperCount === 2 ? 'two' : 'one'}-plastic-wrappers`,
    },
  ].filter(note => !!note);
}

/** Where a promotion's price is the last one. */
function discountNote(product: Product): Note | undefined {
  const { promo, category, tags, promo_onlydelivery, promo_onlytakeaway, promo_onlydinein } = product;
  const noDiscounts = 'product-details.product-not-get-coupons-or-discounts';
  if (promo || category?.promo) {
    return { text: tags?.deal ? 'product-details.product-already-promo-not-get-coupons-or-discounts' : noDiscounts };
  }
  const methods = [
    promo_onlydelivery && 'delivery',
    promo_onlytakeaway && 'takeaway',
    promo_onlydinein && 'dinein',
  ].filter(Boolean);
  if (!methods.length) return undefined;
  return {
    text:
      methods.length === 3
        ? noDiscounts
        : `product-details.product-not-get-coupons-or-discount-on-${methods.join('-')}`,
  };
}

/** Which prices must be missing, and which texts then stand in for them. */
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

/** "From 16€ a kilo", for a product that has no price of its own. */
export function substitutePrice(product: Product, orderType: OrderType | null): string | undefined {
  const [prices, texts] = substitutes[orderType ?? 'none'];
  if (prices.some(price => isSet(product[price]))) return undefined;
  return texts.map(text => product[text]).find(Boolean);
}

interface Total {
  total?: string;
  fee: number;
  gift?: boolean;
  decimals?: Store['decimalPlacesPrices'];
}

/** The price on the button; a gift has none. */
export function buttonPrice({ total, fee, gift, decimals }: Total): string {
  if (gift || !total || ['0', '0.00'].includes(total)) return '';
  return euro(fee ? fixed(Number(total) + fee, decimals) : total);
}
