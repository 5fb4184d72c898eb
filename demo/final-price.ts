import type { FinalPriceRequest, FinalPriceResponse } from '../src/core/records/cart';
import type { ApiCall } from './call';
import { priceOrder } from './pricing';

export function finalPrice({ body, ...callContext }: ApiCall<FinalPriceRequest>): FinalPriceResponse {
  const pricedOrder = priceOrder({ ...body, address: body.selectedAddress }, callContext);
  return pricedOrder?.priceResponse ?? { success: false, comment_id: 'errorMessages.general_error' };
}
