import type { Order } from '../../core/records/order';
import type { PaymentGatewayConfig, PaymentGatewayId } from '../../core/records/payment';
import type { FrameFlag } from '../../core/store/orders';
import type { PaymentIcon } from './payment-icons';

/** Query parameters of the banks' payment pages. The pages expect exactly these names. */
export type UrlParam =
  | 'Authorization'
  | 'save_card'
  | 'save_card_from_order'
  | 'token'
  | 'store_id'
  | 'frame_width'
  | 'frame_height'
  | 'language_code'
  | 'selectedLanguage'
  | 'order_id'
  | 'user_platform'
  | 'grand_total'
  | 'group'
  | 'branch_link'
  | 'type'
  | 'CardHolderName'
  | 'billAddress'
  | 'billCity'
  | 'billZip'
  | 'billState'
  | 'billCountry'
  | 'formatted_mobile';

/**
 * Place where a payment page opens: outside the app, or in a frame within the app. Without `size`, `frameSize()`
 * calculates the size of the frame.
 */
type PageWindow =
  | { opens: 'outside' }
  | { opens: 'outside-on-phones' | 'framed'; size?: [width: number, height: number]; flag: FrameFlag };

export type PaymentPage = PageWindow & {
  /** Path on the group's domain. */
  path: string;
  /** Query parameters, in the order that the page expects. */
  urlParams: readonly UrlParam[];
  /** In pixels; 650 if missing. */
  maxHeight?: 650 | 850;
  /** Space between the frame and the page in it, in pixels. */
  margin?: [width: number, height: number];
  /** True if the store's configuration can name another host for the page (`url`). */
  allowsOwnHost?: boolean;
};

export interface GatewayInfo {
  /** Animation on the payment method's tile. */
  animation: 'cash-payment' | 'mobile-pos-payment' | 'card-payment' | null;
  /** Logo of the bank. */
  icon: PaymentIcon | null;
  /** Name in the terms of payment; `null` if they don't list the gateway. */
  nameInTerms: string | null;
  /**
   * Field of the store's configuration that identifies the merchant account. Stores with the same account share saved
   * cards.
   */
  accountField?: 'publicKey' | 'PosId' | 'mid';
  /** Name shown on saved cards. */
  cardLabel?: string;
  /** Payment page; missing for methods that are paid at the door, the counter or the table. */
  page?: PaymentPage;
  /** True if the bank requires the customer's email before its page opens. */
  wantsEmail?: boolean;
  /** True if the bank requires the card holder's address. */
  wantsAddress?: boolean;
  /** True if the bank requires the card holder's name with the address. */
  wantsHolderName?: boolean;
  /** True if the customer can pay with a new card and save the card at the same time. */
  savesCardWithPayment?: boolean;
  /** True if the app can't save cards, even if the store's configuration allows it (`tokenization`). */
  cannotSaveCards?: boolean;
  /** True if the card holder has to confirm payments by saved card on a page of the bank. */
  wantsConfirmation?: boolean;
  /** True if the bank confirms payments later. Promotions for online payment don't accept such methods. */
  confirmsLate?: boolean;
}

const firstKeys = ['Authorization', 'save_card', 'save_card_from_order'] as const;
const sizeKeys = ['frame_width', 'frame_height'] as const;
const lastKeys = ['order_id', 'user_platform'] as const;
const cardPageKeys = [...firstKeys, 'store_id', ...sizeKeys, 'language_code', ...lastKeys] as const;
const billingKeys = [
  ...firstKeys,
  'store_id',
  'language_code',
  'billCity',
  'CardHolderName',
  'billZip',
  'billCountry',
  'billAddress',
  'formatted_mobile',
  ...lastKeys,
  'token',
] as const;
const amountPageKeys = ['Authorization', 'grand_total', 'group', 'store_id', 'selectedLanguage'] as const;

/** All payment methods and their differences. The terms of payment list them in this order. */
export const gateways: Record<PaymentGatewayId, GatewayInfo> = {
  cash: { animation: 'cash-payment', icon: null, nameInTerms: null },
  mobilePOS: { animation: 'mobile-pos-payment', icon: null, nameInTerms: null },
  viva: {
    animation: 'card-payment',
    icon: { file: 'viva.png', name: 'Viva', widths: [50, 50], inverted: true },
    nameInTerms: null,
    accountField: 'publicKey',
    cardLabel: 'viva',
    cannotSaveCards: true,
    page: {
      path: 'viva/frame_new.html',
      opens: 'outside',
      urlParams: [...firstKeys, 'store_id', 'language_code', ...lastKeys],
    },
  },
  piraeus: {
    animation: 'card-payment',
    icon: { file: 'piraeus.png', name: 'Piraeus', widths: [20, 18, 30] },
    nameInTerms: 'Piraeus ePOS',
    accountField: 'PosId',
    cardLabel: 'piraeus',
    wantsAddress: true,
    wantsHolderName: true,
    wantsConfirmation: true,
    savesCardWithPayment: true,
    page: {
      path: 'piraeus/frame.html',
      opens: 'outside',
      margin: [20, 40],
      urlParams: [
        ...firstKeys,
        'store_id',
        ...sizeKeys,
        'CardHolderName',
        'billAddress',
        'billCity',
        'billZip',
        'billState',
        'billCountry',
        'formatted_mobile',
        'language_code',
        ...lastKeys,
        'type',
      ],
    },
  },
  nexi: {
    animation: 'card-payment',
    icon: { file: 'xpay-transparent.png', name: 'Nexi', widths: [35, 35, 70], inverted: true },
    nameInTerms: null,
    accountField: 'mid',
    cardLabel: 'nexi',
    wantsEmail: true,
    wantsAddress: true,
    wantsHolderName: true,
    savesCardWithPayment: true,
    page: { path: 'nexi/frame_new.html', opens: 'outside', allowsOwnHost: true, urlParams: billingKeys },
  },
  sumup: {
    animation: 'card-payment',
    icon: { file: 'sumup.png', name: 'SumUp', widths: [45, 40, 70], inverted: true },
    nameInTerms: null,
    accountField: 'mid',
    cardLabel: 'sumup',
    wantsAddress: true,
    savesCardWithPayment: true,
    page: { path: 'sumup/result/result.html', opens: 'outside', allowsOwnHost: true, urlParams: billingKeys },
  },
  alpha: {
    animation: 'card-payment',
    icon: { file: 'alpha.png', name: 'Alpha', widths: [45, 50, 80] },
    nameInTerms: 'Alpha eCommerce',
    accountField: 'mid',
    cardLabel: 'alpha',
    wantsAddress: true,
    savesCardWithPayment: true,
    page: {
      path: 'alpha/frame.html',
      opens: 'outside',
      maxHeight: 850,
      margin: [20, 40],
      urlParams: [
        ...firstKeys,
        'token',
        'store_id',
        ...sizeKeys,
        'language_code',
        'billAddress',
        'billCity',
        'billZip',
        'billCountry',
        'formatted_mobile',
        ...lastKeys,
      ],
    },
  },
  ethniki: {
    animation: 'card-payment',
    icon: { file: 'ethniki.png', name: 'Ethniki', widths: [50, 30, 50] },
    nameInTerms: 'NBG eCommerce',
    accountField: 'mid',
    cardLabel: 'nbg',
    wantsEmail: true,
    savesCardWithPayment: true,
    page: {
      path: 'ethniki/frame.html',
      opens: 'framed',
      flag: 'ethnikiPopupOpen',
      margin: [20, 40],
      urlParams: cardPageKeys,
    },
  },
  nbg_simplify: {
    animation: 'card-payment',
    icon: { file: 'ethniki.png', name: 'NBG Simplify', widths: [50, 30, 50] },
    nameInTerms: 'NBG eCommerce',
    accountField: 'mid',
    cardLabel: 'nbg',
    wantsEmail: true,
    page: {
      path: 'nbg_simplify/frame.html',
      opens: 'framed',
      flag: 'nbgSimplifyPopupOpen',
      margin: [20, 40],
      urlParams: cardPageKeys,
    },
  },
  mypos: {
    animation: 'card-payment',
    icon: { file: 'mypos.png', name: 'myPOS', widths: [40, 40] },
    nameInTerms: 'MyPOS',
    accountField: 'mid',
    cardLabel: 'mypos',
    savesCardWithPayment: true,
    page: { path: 'mypos/frame.html', opens: 'outside', allowsOwnHost: true, margin: [0, 25], urlParams: cardPageKeys },
  },
  eurobank: {
    animation: 'card-payment',
    icon: { file: 'eurobank.png', name: 'Eurobank', widths: [35, 35, 70] },
    nameInTerms: 'Worldline eCommerce',
    accountField: 'mid',
    cardLabel: 'eurobank',
    wantsEmail: true,
    wantsAddress: true,
    savesCardWithPayment: true,
    page: {
      path: 'eurobank/frame.html',
      opens: 'outside',
      margin: [20, 40],
      urlParams: [
        ...firstKeys,
        'token',
        'store_id',
        ...sizeKeys,
        'language_code',
        'billAddress',
        'billCity',
        'billZip',
        'billState',
        'billCountry',
        'formatted_mobile',
        ...lastKeys,
      ],
    },
  },
  paypal: {
    animation: null,
    icon: { file: 'paypal.png', widths: [35, 35, 70] },
    nameInTerms: null,
    cardLabel: 'paypal',
    confirmsLate: true,
    page: {
      path: 'paypal/frame.html',
      opens: 'outside-on-phones',
      flag: 'paypalPopupOpen',
      size: [340, 340],
      urlParams: [...amountPageKeys, 'branch_link', ...lastKeys],
    },
  },
  klarna: {
    animation: null,
    icon: null,
    nameInTerms: null,
    confirmsLate: true,
    page: {
      path: 'klarna/frame.html',
      opens: 'framed',
      flag: 'klarnaPopupOpen',
      size: [340, 340],
      urlParams: [...amountPageKeys, 'branch_link', ...lastKeys],
    },
  },
  braintree: {
    animation: 'card-payment',
    icon: null,
    nameInTerms: null,
    page: {
      path: 'braintree/frame.html',
      opens: 'framed',
      flag: 'braintreePopupOpen',
      size: [350, 600],
      urlParams: [...amountPageKeys, 'order_id'],
    },
  },
};

/** Returns false for a payment method that this app doesn't support. Stores may have such methods. */
export const isKnownGateway = (id: string | null | undefined): id is PaymentGatewayId =>
  !!id && Object.hasOwn(gateways, id);

export const gatewayInfo = (id: string | null | undefined): Partial<GatewayInfo> =>
  isKnownGateway(id) ? gateways[id] : {};

/**
 * Returns whether a payment method opens a bank's page. The server uses ids beginning with `pre_` for payments in
 * person.
 */
export const isPaidOnline = (id: Order['selectedPaymentMethodID'] | null): boolean =>
  !!id && !id.startsWith('pre_') && (!isKnownGateway(id) || !!gateways[id].page);

/** Returns the id of the store's merchant account with a gateway. All stores share one PayPal account. */
export function accountOf(id: PaymentGatewayId, config: PaymentGatewayConfig | undefined): string | undefined {
  const { accountField } = gatewayInfo(id);
  if (!config) return undefined;
  return id === 'paypal' ? id : accountField && config[accountField];
}
