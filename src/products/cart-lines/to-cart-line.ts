import { omit } from 'es-toolkit';
import type { CartProduct, OptionChoice, Product, ProductOption } from '../../core/records/product';
import { isChosen, conditionsMet } from '../options/choices';
import { withoutEmptyParts } from '../options/counted-parts';

/** Converts a composed product into a cart line: keeps the choices, drops fields that only the details page needs. */
export function toCartLine(product: Product, cart_id: string): CartProduct {
  return {
    ...omit(product, [
      'initial_price',
      'num_of_options',
      'product_link',
      'description',
      'original_description',
      'image',
      'showOptionInDescription',
      'productIncludedInCart',
      'giftFromCalculateFinalPrice',
    ]),
    cart_id,
    noImageProduct: !product.image?.true?.['16x9']?.path,
    options: withoutEmptyParts(product).options?.filter(conditionsMet).map(toLineOption),
  };
}

/**
 * Keeps only the selected choices. If the option has default ingredients, also keeps the unticked ones, so that the
 * kitchen knows what to leave out.
 */
const toLineOption = (option: ProductOption): ProductOption => ({
  ...omit(option, [
    'num_of_choices',
    'always_open',
    'always_split_columns',
    'new_template_from_cloning',
    'image',
    'optionData',
    'template_id_option_id',
  ]),
  choices: option.choices?.filter(choice => option.preselectedChoices?.length || isChosen(choice)).map(toLineChoice),
});

const toLineChoice = (choice: OptionChoice): OptionChoice =>
  omit(choice, [
    'template',
    'image',
    'type',
    'dependenciesWhenNotPreselected',
    'dependentOptions',
    'option_template_id_choice_id',
  ]);
