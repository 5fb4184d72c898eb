import type { CompleteOrderValidationEntry } from '../records/cart';
import type { InvoiceData } from '../records/invoice';
import type { BillingInfo, PaymentGatewayId, PaymentGateways, StorePaymentGateway } from '../records/payment';
import type { Timestamp } from '../records/scalars';
import { ClearUser, EndVisit } from './auth';
import { nil, slice } from './slice';

const invoice = slice({ selectedInvoice: nil<InvoiceData>(), invoiceRequiredOpenModal: false });
export const selectedInvoiceReducer = invoice.reducer;
export const SetSelectedInvoice = invoice.set('[SELECTED INVOICE] Set Selected Invoice', 'selectedInvoice');
export const SetInvoiceRequiredOpenModal = invoice.set(
  '[SELECTED INVOICE] Set Invoice Required Open Modal',
  'invoiceRequiredOpenModal',
);
export const ClearSelectedInvoice = invoice.clear('[SELECTED INVOICE] Clear Selected Invoice', 'selectedInvoice');
invoice.resetOn(ClearUser);

const paymentMethod = slice({ selectedPaymentMethodID: nil<PaymentGatewayId>() });
export const selectedPaymentMethodIDReducer = paymentMethod.reducer;
export const SetSelectedPaymentMethodID = paymentMethod.set(
  '[SELECTED PAYMENT METHOD] Set Selected Payment Method ID',
  'selectedPaymentMethodID',
);

const comments = slice({ generalComments: nil<string>() });
export const orderCommentsReducer = comments.reducer;
export const SetOrderComments = comments.set('[ORDER COMMENTS] Set Order Comments', 'generalComments');
comments.resetOn(EndVisit);
/** Dispatched when an order has been made. `resetOn(EndOrder, …)` resets the fields that belong to a single order. */
export const EndOrder = comments.on('[ORDER COMMENTS] End Order', () => ({ generalComments: null }));

/** Validation of the cart before checkout. Each displayed section adds its result. */
interface ValidationPass {
  /** Time at which the validation started. */
  lastValidTimestamp: number | null;
  completeOrderValidations: CompleteOrderValidationEntry[];
}
const noValidation: ValidationPass = { lastValidTimestamp: null, completeOrderValidations: [] };
const validation = slice(noValidation);
export const completeOrderValidationReducer = validation.reducer;
/** Starts the validation of the cart before checkout. The payload can already contain the result of a section. */
export const SetCompleteOrderValidation = validation.on<{
  lastValidTimestamp: number;
  completeOrderValidations: CompleteOrderValidationEntry | [] | '' | null;
}>(
  '[COMPLETE ORDER VALIDATION] Set Complete Order Validation',
  ({ completeOrderValidations }, { lastValidTimestamp, completeOrderValidations: firstEntry }) => ({
    lastValidTimestamp,
    completeOrderValidations: completeOrderValidations.concat(firstEntry || []),
  }),
);
export const AddUpdateCompleteOrderValidation = validation.upsert(
  '[COMPLETE ORDER VALIDATION] Add Update Complete Order Validation',
  'completeOrderValidations',
  'id',
);
export const ClearCompleteOrderValidation = validation.on(
  '[COMPLETE ORDER VALIDATION] Clear Complete Order Validation',
  () => noValidation,
);

const gateways = slice({
  /** Gateways for online payments. Stores with the same merchant account share one entry. */
  paymentGateWays: nil<StorePaymentGateway[]>(),
  cartPaymentGateWays: nil<PaymentGateways>(),
  /** Gateways by `store_id`. */
  allStoresPaymentGateways: nil<Record<string, PaymentGateways>>(),
  showPaymentCards: nil<boolean>(),
  showPaymentCardsAdminOnly: nil<boolean>(),
  showPaymentCardsCustomerOnly: nil<boolean>(),
  newCardBillingInfo: nil<BillingInfo>(),
});
export const paymentGateWaysReducer = gateways.reducer;
export const SetShowPaymentCards = gateways.set('[PAYMENT GATEWAYS] Set ShowPaymentCards', 'showPaymentCards');
export const SetShowPaymentCardsAdminOnly = gateways.set(
  '[PAYMENT GATEWAYS] Set ShowPaymentCardsAdminOnly',
  'showPaymentCardsAdminOnly',
);
export const SetShowPaymentCardsCustomerOnly = gateways.set(
  '[PAYMENT GATEWAYS] Set ShowPaymentCardsCustomerOnly',
  'showPaymentCardsCustomerOnly',
);
export const SetNewCardBillingInfo = gateways.set('[PAYMENT GATEWAYS] Set New Card Billing Info', 'newCardBillingInfo');
gateways.resetOn(ClearUser, 'newCardBillingInfo');

// The app doesn't dispatch these actions. They are for external code that uses the state.
export const SetPaymentGateways = gateways.set('[PAYMENT GATEWAYS] Set Payment Gateways', 'paymentGateWays');
export const SetCartPaymentGateways = gateways.set(
  '[PAYMENT GATEWAYS] Set Cart Payment GateWays',
  'cartPaymentGateWays',
);
export const SetAllStoresPaymentGateways = gateways.set(
  '[PAYMENT GATEWAYS] Set All Stores PaymentGateways',
  'allStoresPaymentGateways',
);

// The app doesn't use this slice and its actions. They are for external code that uses the state.
const manualTrigger = slice({
  triggerFinalPriceTimestamp: nil<Timestamp>(),
  triggerCheckAddressTimestamp: nil<Timestamp>(),
  finalPriceLoading: false,
  checkAddressLoading: false,
  checkAddressSuccess: false,
  finalPriceSuccess: false,
});
export const manuallyTriggerFinalPriceCheckAddressReducer = manualTrigger.reducer;
export const ManualTriggerFinalPriceCheckAddressSetTriggerFinalPriceTimestamp = manualTrigger.set(
  '[MANUAL TRIGGER FINAL PRICE CHECK ADDRESS] Set Trigger Final Price Timestamp',
  'triggerFinalPriceTimestamp',
);
export const SetTriggerCheckAddressTimestamp = manualTrigger.set(
  '[MANUAL TRIGGER FINAL PRICE CHECK ADDRESS] Set Trigger Check Address Timestamp',
  'triggerCheckAddressTimestamp',
);
export const SetFinalPriceSuccess = manualTrigger.set(
  '[MANUAL TRIGGER FINAL PRICE CHECK ADDRESS] Set Final Price Success',
  'finalPriceSuccess',
);
export const SetCheckAddressSuccess = manualTrigger.set(
  '[MANUAL TRIGGER FINAL PRICE CHECK ADDRESS] Set check Address Success',
  'checkAddressSuccess',
);
export const SetCheckAddressLoading = manualTrigger.set(
  '[MANUAL TRIGGER FINAL PRICE CHECK ADDRESS] Set Check Address Loading',
  'checkAddressLoading',
);
