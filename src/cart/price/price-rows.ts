import type { CartPrices } from '../../core/records/cart';
import type { ValidStore } from '../../core/records/delivery';
import type { Amount } from '../../core/records/scalars';
import type { Store } from '../../core/records/store';

export interface SummaryContext {
  store?: Store;
  /** The store's terms for the address. */
  terms?: ValidStore;
  /** By take-away or at a table: nothing is delivered. */
  collected: boolean;
  hasLines: boolean;
  /** The tax on wrappers is called "environmental fee". */
  environmentalFee: boolean;
  hideZeroPrices: boolean;
}

export type PriceRowKind = 'subtotal' | 'discount' | 'delivery' | 'tips' | 'wrappers' | 'extras' | 'vat' | 'total';

export interface PriceRow {
  kind: PriceRowKind;
  /** The last part of the label's key. */
  label: string;
  /** 0 is free. */
  amount: Amount;
}

const isPositive = (amount?: Amount) => Number(amount) > 0;

/** The rows of an order's price summary: each has a condition of its own. */
export function priceRows(prices: CartPrices, context: SummaryContext): PriceRow[] {
  const { store, terms, collected, hasLines, environmentalFee, hideZeroPrices } = context;
  const { subtotal, discount_amount: discount, grand_total: total, vat_total: vat } = prices;
  const { deliveryTipsTotal: tips, wrapperTaxTotal: wrappers, cartCustomOptionsTotalPrice: options } = prices;
  const extras = prices.cartCustomOptionsTotalPriceWithoutTipsAndWrapperTax;
  const delivery = Number(prices.deliveryCost);
  const vatApart = !!store?.catalogPricesWithoutVat && isPositive(vat);
  // Without anything between them the subtotal would only repeat the total.
  const differs = [discount, delivery, options].some(isPositive) || vatApart;

  const rows: [shown: boolean, PriceRowKind, label: string, amount: Amount | undefined][] = [
    [hasLines && differs, 'subtotal', 'subtotal', subtotal],
    [hasLines && isPositive(discount), 'discount', 'discount', discount],
    [hasLines && !collected && !!terms, 'delivery', 'delivery-cost', delivery && delivery.toFixed(2)],
    [isPositive(tips), 'tips', 'delivery-tips', tips],
    [isPositive(wrappers), 'wrappers', environmentalFee ? 'enviromental-fee-total' : 'wrapper-tax-total', wrappers],
    [isPositive(extras), 'extras', 'extra-options', extras],
    [vatApart && !!store.enable_catalog_vat_levels, 'vat', 'vat_total', vat],
    [hasLines && (isPositive(total) || !hideZeroPrices), 'total', 'total-price', total],
  ];
  return rows.flatMap(([shown, kind, label, amount]) => (shown && amount !== undefined ? { kind, label, amount } : []));
}
