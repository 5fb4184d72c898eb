import type { Customer, PendingSignIn } from '../records/customer';
import type { Order } from '../records/order';
import type { SavedCard } from '../records/payment';
import { nil, slice } from './slice';

export type LoginState = 'login_loading' | 'login_completed' | 'no_login';

/**
 * Returns the customer with `invoiceData` as a list. Marks cards as invalid if they can't be used again: cards that
 * were saved through "viva", and all cards of an account that guests at a table share.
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
  /** Number that increases whenever the token is cleared. A renewed token belongs to the same session. */
  session: 0,
  /** Number of sign-outs, counted by `EndVisit`. */
  visits: 0,
  /** Id of the company for which the customer orders, if products and prices depend on it. */
  migration_customer_id: nil<string>(),
  newCustomer: nil<PendingSignIn>(),
  customerOrders: nil<Order[]>(),
  kioskCustomerOrders: nil<Order[]>(),
  /** A new value signs the customer out. If the value begins with "do_not_navigate", the delivery method is kept. */
  logoutFlagTimestamp: nil<string>(),
  loginLoading: nil<'not-loading'>(),
  internetConnectedFlag: true,
  lumoUpdateErrorFlag: nil<'downloading-error' | 'extract-error' | 'general-error'>(),
  freshLogin: false,
  loginState: nil<LoginState>(),
  triggerRenewTokenTimestamp: nil<string>(),
  /** True if the store's network is reachable, which some payment methods require. */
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
/** Removes the customer at sign-out. Other slices remove their data of the customer with `resetOn(ClearUser, …)`. */
export const ClearUser = auth.clear(
  '[AUTH] Clear User',
  'user',
  'newCustomer',
  'migration_customer_id',
  'customerOrders',
  'kioskCustomerOrders',
);
/**
 * Dispatched at sign-out, unless the choices for the order stay selected. They stay, for example, when a guest switches
 * from a table's account to their own. Slices reset these choices with `resetOn(EndVisit, …)`.
 *
 * `visits` stays the same if nobody was signed in yet, for example if the app starts with an expired session.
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
  /** "no-token" until the reCAPTCHA check has passed. */
  token: 'no-token' as string | null,
});
export const firebaseRecaptchaReducer = firebaseRecaptcha.reducer;
export const SetFirebaseRecaptchaToken = firebaseRecaptcha.set(
  '[FIREBASE RECAPTCHA] Set Firebase Recaptcha Token',
  'token',
);

// The app doesn't dispatch these actions. They are for external code that uses the state.
export const SetLogoutFlagTimestamp = auth.set('[AUTH] Set Logout Flag timestamp', 'logoutFlagTimestamp');
export const ClearNewCustomer = auth.clear('[AUTH] Clear New Customer', 'newCustomer');
