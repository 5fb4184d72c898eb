import { randomBytes, randomUUID } from 'node:crypto';
import { pick } from 'es-toolkit';
import type { CustomerPartsRequest, DeletedAccountRequest } from '../src/core/data/requests';
import type { Customer } from '../src/core/records/customer';
import type { ApiCall, SignedInCall } from './call';
import { companiesToSave, wholesaleCompany } from './companies';
import { countCurrentDraws } from './contests';
import { tableAccounts } from './data/places';
import { kioskCode } from './kiosk';
import { loyaltyDataOf } from './stamps';

/** Mobile number of the customer with sample data. Any other number creates a new customer. */
export const sampleMobile = '6900000000';

export function newCustomer(mobile: string): Customer {
  const affiliate_coupon_code = randomBytes(3).toString('hex').toUpperCase();
  return {
    customer_id: randomUUID(),
    mobile,
    member_number: mobile.slice(-7),
    affiliate_coupon_code,
    affiliate_bitly: `https://friends.example/${affiliate_coupon_code}`,
    addresses: [],
    cards: [],
    invoiceData: [],
  };
}

export const initialCustomers = (): Customer[] => [
  {
    ...newCustomer(sampleMobile),
    member_number: '1000042',
    firstName: 'Eleni',
    lastName: 'Marinou',
    email: 'eleni@example.com',
    alertOrder: { email: true, push: true, sms: false, viber: false },
    alertReview: { email: false, push: true, sms: false, viber: false },
    invoiceData: [wholesaleCompany('801234567', 'SWEETS'), wholesaleCompany('807654321', 'TAVERN')],
  },
  ...tableAccounts.map(mobile => ({ ...newCustomer(mobile), only_dinein: true })),
];

export function customerData(apiCall: SignedInCall<CustomerPartsRequest>) {
  const { body, customer: user, state, now } = apiCall;
  if (!(Number(user.kiosk_expiration_timestamp) > now)) Object.assign(user, kioskCode(now));
  return {
    success: true,
    user,
    ...(body.customerDraws && { activeDrawsNumber: countCurrentDraws(state, user, now) }),
    ...(body.active_loyalty_app && { loyaltyapp: loyaltyDataOf(apiCall) }),
  };
}

/** Fields that are saved as sent. The app sends the whole record, but only the server changes the other fields. */
const editableFields = [
  'firstName',
  'lastName',
  'email',
  'profile_image',
  'addresses',
  'alertOrder',
  'alertReview',
  'alertPromotion',
  'alertExpirationPoints',
  'ratingAppDialogShownTimestamp',
  'device',
  'loyalty_app_settings',
] as const satisfies (keyof Customer)[];

export function updateCustomer({ customer, body, state, log }: SignedInCall<{ updatedData?: Partial<Customer> }>) {
  const { updatedData } = body;
  if (!updatedData || typeof updatedData !== 'object') return { success: false, comment_id: 'general_error' };
  const { cards, invoiceData, profile_picture } = updatedData;
  const updatedCustomer: Customer = {
    ...customer,
    ...pick(
      updatedData,
      editableFields.filter(field => field in updatedData),
    ),
    ...(profile_picture === null && { profile_image: null }),
    // Customers can remove saved cards here, but not add or change them.
    cards: cards
      ? customer.cards?.filter(saved => cards.some(card => card.timestamp === saved.timestamp))
      : customer.cards,
    invoiceData: invoiceData ? companiesToSave(customer.invoiceData ?? [], invoiceData) : customer.invoiceData,
  };
  const ignoredFields = Object.keys(updatedData).filter(
    field => !(field in updatedCustomer) && field !== 'profile_picture',
  );
  if (ignoredFields.length)
    log(`Not saved, since "editableFields" in demo/customers.ts doesn't name it: ${ignoredFields}`);
  state.customers.set(updatedCustomer.mobile, updatedCustomer);
  return { success: true, data: updatedCustomer };
}

/**
 * Records that the customer wants to delete the account. From then on, `sendCode` refuses this number. A real server
 * would also send the next steps by SMS.
 */
export function requestDeletion({ customer, state, log }: SignedInCall) {
  state.deletionRequests.add(customer.mobile);
  log(`${customer.mobile} wants their account deleted`);
  return { success: true };
}

/** Restores the account immediately. A real server would ask for a confirmation by SMS first. */
export function restoreAccount({ body, state, log }: ApiCall<Partial<DeletedAccountRequest>>) {
  if (!state.deletionRequests.delete(`${body.mobile}`)) return { success: false, comment_id: 'general_error' };
  log(`${body.mobile} has their account back`);
  return { success: true };
}
