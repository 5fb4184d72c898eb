import { sortBy } from 'es-toolkit';
import type { OrderRequest, OrderUnderWay } from '../../core/records/order';
import { wishOf } from '../../core/wishes';

/**
 * What customers say of an order, beside its lines and what goes with them. A fresh check may write the address anew, and
 * the app adds its language and version: neither makes it another order.
 */
const said = [
  'store_id',
  'firstName',
  'lastName',
  'pickup',
  'dinein',
  'dinein_table_id',
  'carTakeAwayPlateNumber',
  'carTakeAwayComments',
  'address_id',
  'floor',
  'company',
  'company_manager',
  'comments',
  'doorbellname',
  'altPhone',
  'generalComments',
  'preorder_day',
  'preorder_time',
  'reservation_day',
  'reservation_hour',
  'reservation_table_id',
  'migration_customer_id',
  'selectedPaymentMethodID',
] as const satisfies (keyof OrderRequest)[];

/** All that the customer has agreed to: two presses on "Send" mean one order if, and only if, these texts are equal. */
export const agreedIn = ({ customer_id, grand_total, request }: OrderUnderWay): string =>
  JSON.stringify([
    customer_id,
    Number(grand_total),
    // What is missing, empty or off means the same.
    said.map(field => request[field] || null),
    sortBy(request.cart, ['cart_id']).map(wishOf),
    request.cartCustomOptions.map(({ timestamp, choices }) => [
      timestamp,
      choices.map(choice => [choice.timestamp, choice.qty, choice.text]),
    ]),
    request.coupons.map(({ timestamp }) => timestamp),
    request.checkboxPromotions?.filter(one => one.promoCheckbox).map(({ promo_id }) => promo_id) ?? [],
    request.customerInvoice.vatNumber,
  ]);
