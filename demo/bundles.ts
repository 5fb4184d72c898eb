import type { BundleProductsRequest } from '../src/core/data/requests';
import type { ProductOption } from '../src/core/records/product';
import { withMenuChoices } from '../src/products/options/bundles';
import { prepareProduct } from '../src/products/prepare-product';
import type { ApiCall } from './call';
import { productWithStock } from './order-lines';
import { createOrderContext } from './pricing';
import { findStore } from './store-online';

/** Returns an option of a bundle. Each of its choices contains a product with the price in this bundle. */
export function bundleProducts({ body, ...callContext }: ApiCall<BundleProductsRequest>) {
  const { orderPickup, dineIn, preorderData, language_code, ...request } = body;
  const store = findStore(request.store_id);
  if (!store) return { success: false, comment_id: 'errorMessages.general_error' };
  const orderConditions = {
    store_id: store.store_id,
    selectedLanguage: language_code ?? '',
    pickup: !!orderPickup,
    dinein: !!dineIn,
    dinein_table_id: request.dinein_table_id,
    address: request.selectedAddress,
    preorder_day: preorderData.preorder_day ?? '',
    preorder_time: preorderData.preorder_time ?? '',
  };
  // The request has no token, so take the customer's own prices from `customerPricelist`.
  const { context: baseContext } = createOrderContext(orderConditions, store, callContext);
  const context = { ...baseContext, customerPricelist: request.customerPricelist ?? null };
  const details = productWithStock(request.root_product_id, context);
  const product = details && withMenuChoices(details, context.menu);
  const option = product?.options?.find(option => option.product_id_option_id === request.bundle_option_id);
  if (!product || !option) return { success: false, comment_id: 'errorMessages.general_error' };

  const choices = option.choices?.map(choice => {
    const part = productWithStock(choice.bundled_with_product_id ?? '', context);
    // Adds only the price to the product. The app itself determines whether the product can be ordered.
    const pricedPart = part && prepareProduct(part, { ...context, bundleSlot: { product, choice } });
    return { ...choice, bundled_product: part && { ...part, productTotal: pricedPart?.productTotal } };
  });
  return { success: true, bundle_option: { ...option, choices } satisfies ProductOption };
}
