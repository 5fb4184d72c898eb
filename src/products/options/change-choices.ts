import type { OptionChoice, Product } from '../../core/records/product';

export const changeChoices = <P extends Product>(product: P, change: (choice: OptionChoice) => OptionChoice): P =>
  product.options
    ? {
        ...product,
        options: product.options.map(option => ({ ...option, choices: option.choices?.map(change) })),
      }
    : product;

/** Applies `change` to each product inside a bundle. */
export const changeBundled = <P extends Product>(
  product: P,
  change: (child: Product, choice: OptionChoice) => Product,
): P =>
  changeChoices(product, choice =>
    choice.bundle && choice.bundled_product
      ? { ...choice, bundled_product: change(choice.bundled_product, choice) }
      : choice,
  );
