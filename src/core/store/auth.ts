import type { Customer, NewCustomer } from '../records/customer';
import type { Order } from '../records/order';
import type { SavedCard } from '../records/payment';
import { nil, slice } from './slice';

export type LoginState = 'login_loading' | 'login_completed' | 'no_login';

/**
 * What holds for every customer record, from wherever it comes: the invoice data are a list, and neither cards saved
 * through "viva" nor those of a table's own customer can pay again.
 */
function normaliseCustomer(customer: Customer): Customer {
  const { cards, invoiceData, only_dinein } = customer;
  const isInvalid = ({ paymentGateway = 'viva' }: SavedCard) => paymentGateway === 'viva' || only_dinein;
  return {
    ...customer,
    ...(cards && { cards: cards.map(card => (isInvalid(card) ? { ...card, invalid: true } : card)) }),
    invoiceData: Array.isArray(invoiceData) ? invoiceData : [],
  };
}

const auth = slice({
  user: nil<Customer>(),
  qv_token: nil<string>(),
  /** Counts the tokens that were given up. A renewed token belongs to the same session. */
  session: 0,
  /** Counts how many customers have left the app to the next person at this device. */
  visits: 0,
  /** The invoice identity under which the customer acts, where prices follow it. */
  migration_customer_id: nil<string>(),
  newCustomer: nil<NewCustomer>(),
  customerOrders: nil<Order[]>(),
  kioskCustomerOrders: nil<Order[]>(),
  /** Each new value signs the customer out; one that begins with "do_not_navigate" keeps the delivery method. */
  logoutFlagTimestamp: nil<string>(),
  loginLoading: nil<'not-loading'>(),
  internetConnectedFlag: true,
  lumoUpdateErrorFlag: nil<'downloading-error' | 'extract-error' | 'general-error'>(),
  freshLogin: false,
  loginState: nil<LoginState>(),
  triggerRenewTokenTimestamp: nil<string>(),
  /** The store's own system can be reached; some payment methods need it. */
  storeNetworkConnected: nil<boolean>(),
});
export const authReducer = auth.reducer;
export const SetUser = auth.on<Customer | null>('[AUTH] Set User', (state, user) => ({
  ...state,
  user: user && normaliseCustomer(user),
}));
export const SetQvToken = auth.set('[AUTH] Set qv_token', 'qv_token');
export const SetNewCustomer = auth.set('[AUTH] Set New Customer', 'newCustomer');
export const SetMigrationCustomerID = auth.set('[AUTH] Set migration customer ID', 'migration_customer_id');
export const SetLoginLoading = auth.set('[AUTH] Set Login Loading', 'loginLoading');
export const SetInternetConnectedFlag = auth.set('[AUTH] Set Internet Connected Flag', 'internetConnectedFlag');
export const SetLumoUpdateErrorFlag = auth.set('[AUTH] Set Lumo Update Error Flag', 'lumoUpdateErrorFlag');
export const SetFreshLogin = auth.set('[AUTH] Set Fresh Login', 'freshLogin');
export const SetCustomerOrdersRenewToken = auth.set('[AUTH] Set Customer Orders(renew token)', 'customerOrders');
export const SetKioskCustomerOrdersRenewToken = auth.set(
  '[AUTH] Set Kiosk Customer Orders(renew token)',
  'kioskCustomerOrders',
);
export const SetLoginState = auth.set('[AUTH] Set Login State', 'loginState');
export const SetTriggerRenewTokenTimestamp = auth.set(
  '[AUTH] Set Trigger Renew Token Timestamp',
  'triggerRenewTokenTimestamp',
);
export const SetStoreNetworkConnected = auth.set('[AUTH] Set Store Network Connected', 'storeNetworkConnected');
/** The account is left: slices that hold something of it start afresh with `resetOn(ClearUser, …)`. */
export const ClearUser = auth.clear(
  '[AUTH] Clear User',
  'user',
  'newCustomer',
  'migration_customer_id',
  'customerOrders',
  'kioskCustomerOrders',
);
/**
 * The customer has left, and what they have said about their order goes, too: `resetOn(EndVisit, …)`. A guest who
 * changes from their table's account to their own has not left. While it isn't known yet who is there, nobody can have
 * left.
 */
export const EndVisit = auth.on('[AUTH] End Visit', state => ({
  ...state,
  visits: state.visits + (state.user || state.loginState === 'login_completed' ? 1 : 0),
}));
export const ClearQvToken = auth.on('[AUTH] Clear qv_token', state => ({
  ...state,
  qv_token: null,
  session: state.session + 1,
}));

const firebaseRecaptcha = slice({
  /** "no-token" until the check has passed. */
  token: 'no-token' as string | null,
});
export const firebaseRecaptchaReducer = firebaseRecaptcha.reducer;
export const SetFirebaseRecaptchaToken = firebaseRecaptcha.set(
  '[FIREBASE RECAPTCHA] Set Firebase Recaptcha Token',
  'token',
);

// The app sends none of these: they are for code outside it that works through its state.
export const SetLogoutFlagTimestamp = auth.set('[AUTH] Set Logout Flag timestamp', 'logoutFlagTimestamp');
export const ClearNewCustomer = auth.clear('[AUTH] Clear New Customer', 'newCustomer');
