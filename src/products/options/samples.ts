import type { BundleOptions, OptionChoice, Product, ProductOption } from '../../core/records/product';
import type { ComposeContext } from './option-rules';

const defaultFields = { activeTotal: true, availableTotal: true };

export const choice = (choice_id: string, fields: Partial<OptionChoice> = {}): OptionChoice => ({
  ...defaultFields,
  choice_id,
  option_id_choice_id: `o_${choice_id}`,
  title: choice_id,
  quantity: 1,
  ...fields,
});

/** Returns a ticked choice. */
export const chosen = (choice_id: string, fields: Partial<OptionChoice> = {}): OptionChoice =>
  choice(choice_id, { is_preselected: true, ...fields });

export const option = (
  option_id: string,
  choices: OptionChoice[],
  fields: Partial<ProductOption> = {},
): ProductOption => ({ ...defaultFields, option_id, title: option_id, type: 'checkbox', choices, ...fields });

/** Returns a choice that stands for a product in a bundle. */
export const bundleChoice = (
  id: string,
  bundle_options: BundleOptions = {},
  fields: Partial<OptionChoice> = {},
): OptionChoice => choice(id, { bundle: true, bundled_with_product_id: id, bundle_options, ...fields });

export const bundleOption = (id: string, choices: OptionChoice[], fields: Partial<ProductOption> = {}): ProductOption =>
  option(id, choices, { bundle: true, type: 'radio', product_id_option_id: id, ...fields });

export const product = (options: ProductOption[] = [], fields: Partial<Product> = {}): Product => ({
  ...defaultFields,
  product_id: 'pizza',
  price: 8,
  quantity: 1,
  options,
  ...fields,
});

/** Returns the last part of a translation key. */
export const translate = (key: string): string => key.slice(key.lastIndexOf('.') + 1);

export const context: ComposeContext = { orderType: 'delivery', translate, store: {} };
