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
/** An order has been made. What was said of it alone goes with it: `resetOn(EndOrder, …)`. */
export const EndOrder = comments.on('[ORDER COMMENTS] End Order', () => ({ generalComments: null }));

/** One pass over the cart at checkout: each section on screen adds its verdict. */
interface ValidationPass {
  /** When the pass began; a new value asks the sections for their verdicts. */
  lastValidTimestamp: number | null;
  completeOrderValidations: CompleteOrderValidationEntry[];
}
const noValidation: ValidationPass = { lastValidTimestamp: null, completeOrderValidations: [] };
const validation = slice(noValidation);
export const completeOrderValidationReducer = validation.reducer;
/** A pass may begin with a verdict. */
export const SetCompleteOrderValidation = validation.on<{
  lastValidTimestamp: number;
  completeOrderValidations: CompleteOrderValidationEntry | [] | '' | null;
}>(
  '[COMPLETE ORDER VALIDATION] Set Complete Order Validation',
  ({ completeOrderValidations }, { lastValidTimestamp, completeOrderValidations: first }) => ({
    lastValidTimestamp,
    completeOrderValidations: completeOrderValidations.concat(first || []),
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
  /** One of each merchant account that the customer may use. */
  paymentGateWays: nil<StorePaymentGateway[]>(),
  cartPaymentGateWays: nil<PaymentGateways>(),
  /** By store. */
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

// The app sends none of these: they are for code outside it that works through its state.
export const SetPaymentGateways = gateways.set('[PAYMENT GATEWAYS] Set Payment Gateways', 'paymentGateWays');
export const SetCartPaymentGateways = gateways.set(
  '[PAYMENT GATEWAYS] Set Cart Payment GateWays',
  'cartPaymentGateWays',
);
export const SetAllStoresPaymentGateways = gateways.set(
  '[PAYMENT GATEWAYS] Set All Stores PaymentGateways',
  'allStoresPaymentGateways',
);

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
