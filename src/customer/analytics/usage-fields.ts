import { sumBy } from 'es-toolkit';
import type { Address } from '../../core/records/address';
import type { CartProduct, Product } from '../../core/records/product';
import type { AppState } from '../../core/store/root';

/** Details that only some actions have. */
export interface UsageDetails {
  comment?: string | number | boolean | null;
  product?: Pick<Product, 'product_id' | 'name'>;
  coupon_description?: string;
  /** Lines of a repeated order. */
  products?: Pick<CartProduct, 'quantity'>[];
  order_id?: string;
  /** Phone number that was typed, or that belongs to the order. */
  mobile?: string;
  address?: Pick<Address, 'formatted_address'> | null;
  current_bundle_version?: string;
  new_bundle_version?: string;
  changedPaymentMethod?: string;
}

type Fields = Record<string, unknown>;
/** Returns the additional fields of an action; `null` if the action must not be sent. */
type GetFields = (details: UsageDetails, state: AppState) => Fields | null;

const getVersion: GetFields = ({ current_bundle_version }) => ({ version: current_bundle_version });

const fieldsByAction: Partial<Record<string, GetFields>> = {
  app_loaded: () => ({ mobile: undefined }),
  added_product: ({ product }) => ({ product_id: product?.product_id, product_name: product?.name }),
  dark_mode: ({ comment }) => ({ comment_id: undefined, dark_mode: comment }),
  selected_coupon: ({ coupon_description }) => (coupon_description ? { coupon_description } : null),
  cart_calculation: (_, { cart, cartPrices }) =>
    cart.products && cartPrices.cartPrices
      ? {
          comment_id: undefined,
          grand_total: cartPrices.cartPrices.grand_total,
          subtotal: cartPrices.cartPrices.subtotal,
          cart_products: sumBy(cart.products, countedQuantity),
        }
      : null,
  add_reorder_cart: ({ products, order_id }) =>
    products && order_id
      ? { comment_id: undefined, order_cart_products: sumBy(products, line => Number(line.quantity)), order_id }
      : {},
  submit_mobile_button: ({ mobile }) => ({ mobile }),
  delivery_method: ({ address }) => ({ formatted_address: address?.formatted_address ?? '' }),
  change_order_payment_method: ({ mobile, changedPaymentMethod }) =>
    changedPaymentMethod ? { mobile, changedPaymentMethod } : null,
  complete_order_success: ({ order_id }) => ({ order_id }),
  bundle_update_page_loaded: ({ current_bundle_version, new_bundle_version }) => ({
    current_bundle_version,
    new_bundle_version,
  }),
  update_modal_loaded: getVersion,
  preorder_modal_loaded: getVersion,
  set_preorder_date_time: (details, state) => {
    const { date, hour } = state.deliveryMethodAddress.selectedPreorderDate ?? {};
    if (!date || !hour) return null;
    return { ...getVersion(details, state), selected_preorder_day: date, selected_preorder_hour: hour };
  },
};

/** Returns the quantity of a line; 1 if the product is sold by weight or has no quantity. */
const countedQuantity = ({ quantity, disable_qty, enable_quantity_step, quantity_step }: CartProduct) =>
  !quantity || disable_qty || (enable_quantity_step && quantity_step) ? 1 : Number(quantity);

/** Returns all fields that depend on the action; `null` if the action must not be sent. */
export function usageFields(action_id: string, details: UsageDetails, state: AppState): Fields | null {
  const actionFields = fieldsByAction[action_id]?.(details, state);
  if (actionFields === null) return null;
  return { comment_id: details.comment ?? null, mobile: state.auth.user?.mobile ?? null, ...actionFields };
}
