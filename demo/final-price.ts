import type { FinalPriceRequest, FinalPriceResponse } from '../src/core/records/cart';
import type { Call } from './call';
import { priceOrder } from './pricing';

export function finalPrice({ body, ...call }: Call<FinalPriceRequest>): FinalPriceResponse {
  const pricedOrder = priceOrder({ ...body, address: body.selectedAddress }, call);
  return pricedOrder?.response ?? { success: false, comment_id: 'errorMessages.general_error' };
}
