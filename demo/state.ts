import type { Customer } from '../src/core/records/customer';
import type { Order } from '../src/core/records/order';
import { seededCustomers } from './customers';
import type { Favourite } from './favourites';
import type { OneTimeCode, Token } from './sign-in';

/** All that the back end remembers. */
export interface DemoState {
  /** By mobile number, as are the codes. */
  customers: Map<string, Customer>;
  codes: Map<string, OneTimeCode>;
  tokens: Map<string, Token>;
  favourites: Favourite[];
  orders: (Order & { customer_id: string })[];
}

export const freshState = (): DemoState => ({
  customers: new Map(seededCustomers().map(customer => [customer.mobile, customer])),
  codes: new Map(),
  tokens: new Map(),
  favourites: [],
  orders: [],
});
