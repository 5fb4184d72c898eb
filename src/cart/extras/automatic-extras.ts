import { priceValue } from '../../core/euro';
import type { CartCustomerOption } from '../../core/records/cart';

type Translate = (key: string) => string;

const explanationKeys: Record<string, [title: string, reason: string]> = {
  plastic_bag_tax: ['plastic_bag_tax_message', 'it-was-calculated-that-you-need'],
  plastic_bag_with_limit: ['plastic_bug_with_limit_message', 'it-was-calculated-that-you-need'],
  plastic_wrapper_tax: ['plastic_wrapper_tax_message', 'it-was-calculated-plastic-wrapper-tax-from'],
  environmental_fee: ['enviromental_fee_message', 'it-was-calculated-enviromental-fee-from'],
};

/** Returns the cost of bags or wrappers with an explanation. Empty if they are free. */
export function explainAutomaticExtra(
  { preNameId, choices }: CartCustomerOption,
  { taxedProductCount, hasEnvironmentalFee }: { taxedProductCount: number; hasEnvironmentalFee: boolean },
  translate: Translate,
) {
  const isWrapperTax = preNameId === 'plastic_wrapper_tax';
  const textKey = isWrapperTax && hasEnvironmentalFee ? 'environmental_fee' : preNameId;
  const [title, reason] = (explanationKeys[textKey ?? ''] ?? []).map(key => translate(`cartCustomOptions.${key}`));
  return choices
    .filter(({ totalPrice }) => priceValue(totalPrice))
    .map(({ qty = 0, totalPrice }) => {
      const count = isWrapperTax ? taxedProductCount : qty;
      const unit = translate(`cartCustomOptions.${isWrapperTax ? 'product' : 'plastic-bug'}${count === 1 ? '' : 's'}`);
      const vat = textKey === 'environmental_fee' && translate('cartCustomOptions.plus_vat');
      return {
        title,
        reason: count ? [reason, count, unit, vat].filter(Boolean).join(' ') : '',
        total: priceValue(totalPrice).toFixed(2),
      };
    });
}
