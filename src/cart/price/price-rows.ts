import { priceValue } from '../../core/euro';
import type { CartPrices } from '../../core/records/cart';
import type { ValidStore } from '../../core/records/delivery';
import type { Amount } from '../../core/records/scalars';
import type { Store } from '../../core/records/store';

export interface SummaryContext {
  store?: Store;
  /** The store's delivery terms for the address. */
  deliveryTerms?: ValidStore;
  /** True for take-away and dine-in orders. */
  isCollected: boolean;
  hasLines: boolean;
  /** True if the store calls the wrapper tax "environmental fee". */
  hasEnvironmentalFee: boolean;
  hideZeroPrices: boolean;
}

export type PriceRowKind = 'subtotal' | 'discount' | 'delivery' | 'tips' | 'wrappers' | 'extras' | 'vat' | 'total';

export interface PriceRow {
  kind: PriceRowKind;
  /** Last part of the label's translation key. */
  label: string;
  /** 0 is shown as "free". */
  amount: Amount;
}

const isPositive = (amount?: Amount) => priceValue(amount) > 0;

/** Returns the rows of the price summary that apply to the order. */
export function priceRows(prices: CartPrices, context: SummaryContext): PriceRow[] {
  const { store, deliveryTerms, isCollected, hasLines, hasEnvironmentalFee, hideZeroPrices } = context;
  const { subtotal, discount_amount: discount, grand_total: total, vat_total: vat } = prices;
  const { deliveryTipsTotal: tips, wrapperTaxTotal: wrappers, cartCustomOptionsTotalPrice: optionsTotal } = prices;
  const extras = prices.cartCustomOptionsTotalPriceWithoutTipsAndWrapperTax;
  const delivery = priceValue(prices.deliveryCost);
  const hasSeparateVat = !!store?.catalogPricesWithoutVat && isPositive(vat);
  // Without other rows, the subtotal would only repeat the total.
  const hasOtherRows = [discount, delivery, optionsTotal].some(isPositive) || hasSeparateVat;

  const rows: [isShown: boolean, PriceRowKind, label: string, amount: Amount | undefined][] = [
    [hasLines && hasOtherRows, 'subtotal', 'subtotal', subtotal],
    [hasLines && isPositive(discount), 'discount', 'discount', discount],
    [hasLines && !isCollected && !!deliveryTerms, 'delivery', 'delivery-cost', delivery && delivery.toFixed(2)],
    [isPositive(tips), 'tips', 'delivery-tips', tips],
    [isPositive(wrappers), 'wrappers', hasEnvironmentalFee ? 'enviromental-fee-total' : 'wrapper-tax-total', wrappers],
    [isPositive(extras), 'extras', 'extra-options', extras],
    [hasSeparateVat && !!store.enable_catalog_vat_levels, 'vat', 'vat_total', vat],
    [hasLines && (isPositive(total) || !hideZeroPrices), 'total', 'total-price', total],
  ];
  return rows.flatMap(([isShown, kind, label, amount]) => (isShown && amount != null ? { kind, label, amount } : []));
}
