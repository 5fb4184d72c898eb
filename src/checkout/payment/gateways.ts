import type { Order } from '../../core/records/order';
import type { PaymentGatewayConfig, PaymentGatewayId } from '../../core/records/payment';
import type { FrameFlag } from '../../core/store/orders';
import type { PaymentIcon } from './payment-icons';

/** What the address of a payment page may tell, under the names that the pages know. */
export type PageKey =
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
 * A page outside the app, or a frame within it. `frame` is the size of the popup in pixels: the page's height and 44 px for
 * the bar with the close button. Without `frame`, the popup is as large as the window allows.
 */
type PageTarget =
  | { opens: 'outside' }
  | { opens: 'outside-on-phones' | 'framed'; frame?: [width: number, height: number]; flag: FrameFlag };

export type PaymentPage = PageTarget & {
  /** Under the group's domain. */
  path: string;
  /** In this order. */
  keys: readonly PageKey[];
  /** The greatest height of its content, and how much smaller than its frame the content is. */
  height?: 650 | 850;
  margin?: [width: number, height: number];
  /** The store's record may name another host. */
  ownHost?: boolean;
};

export interface Gateway {
  /** The animation on the tile that offers it. */
  film: 'cash-payment' | 'mobile-pos-payment' | 'card-payment' | null;
  /** The sign of its bank. */
  icon: PaymentIcon | null;
  /** What the terms of payment call it; those list only some banks. */
  service: string | null;
  /** Field of the store's record with the merchant account. Stores that share one take each other's saved cards. */
  account?: 'publicKey' | 'PosId' | 'mid';
  /** On saved cards. */
  label?: string;
  /** Without one the order is paid at the door, the counter or the table. */
  page?: PaymentPage;
  /** What the bank wants to know of the customer before its page opens. */
  wantsEmail?: boolean;
  wantsAddress?: boolean;
  wantsHolder?: boolean;
  /** A new card can be kept while it pays. */
  savesCards?: boolean;
  /** No card pays through it a second time, whatever a store says. */
  cannotSaveCards?: boolean;
  /** Before a saved card pays, its holder has to agree on a page of the bank. */
  wantsConsent?: boolean;
  /** Its word comes too late for a promotion that wants an order to be paid online. */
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
const amountKeys = ['Authorization', 'grand_total', 'group', 'store_id', 'selectedLanguage'] as const;

/** Every way to pay, and how it differs from others; the terms of payment keep this order. */
export const gateways: Record<PaymentGatewayId, Gateway> = {
  cash: { film: 'cash-payment', icon: null, service: null },
  mobilePOS: { film: 'mobile-pos-payment', icon: null, service: null },
  viva: {
    film: 'card-payment',
    icon: { file: 'viva.png', name: 'Viva', width: [50, 50], inverted: true },
    service: null,
    account: 'publicKey',
    label: 'viva',
    cannotSaveCards: true,
    page: {
      path: 'viva/frame_new.html',
      opens: 'outside',
      keys: [...firstKeys, 'store_id', 'language_code', ...lastKeys],
    },
  },
  piraeus: {
    film: 'card-payment',
    icon: { file: 'piraeus.png', name: 'Piraeus', width: [20, 18, 30] },
    service: 'Piraeus ePOS',
    account: 'PosId',
    label: 'piraeus',
    wantsAddress: true,
    wantsHolder: true,
    wantsConsent: true,
    savesCards: true,
    page: {
      path: 'piraeus/frame.html',
      opens: 'outside',
      margin: [20, 40],
      keys: [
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
    film: 'card-payment',
    icon: { file: 'xpay-transparent.png', name: 'Nexi', width: [35, 35, 70], inverted: true },
    service: null,
    account: 'mid',
    label: 'nexi',
    wantsEmail: true,
    wantsAddress: true,
    wantsHolder: true,
    savesCards: true,
    page: { path: 'nexi/frame_new.html', opens: 'outside', ownHost: true, keys: billingKeys },
  },
  sumup: {
    film: 'card-payment',
    icon: { file: 'sumup.png', name: 'SumUp', width: [45, 40, 70], inverted: true },
    service: null,
    account: 'mid',
    label: 'sumup',
    wantsAddress: true,
    savesCards: true,
    page: { path: 'sumup/result/result.html', opens: 'outside', ownHost: true, keys: billingKeys },
  },
  alpha: {
    film: 'card-payment',
    icon: { file: 'alpha.png', name: 'Alpha', width: [45, 50, 80] },
    service: 'Alpha eCommerce',
    account: 'mid',
    label: 'alpha',
    wantsAddress: true,
    savesCards: true,
    page: {
      path: 'alpha/frame.html',
      opens: 'outside',
      height: 850,
      margin: [20, 40],
      keys: [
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
    film: 'card-payment',
    icon: { file: 'ethniki.png', name: 'Ethniki', width: [50, 30, 50] },
    service: 'NBG eCommerce',
    account: 'mid',
    label: 'nbg',
    wantsEmail: true,
    savesCards: true,
    page: {
      path: 'ethniki/frame.html',
      opens: 'framed',
      flag: 'ethnikiPopupOpen',
      margin: [20, 40],
      keys: cardPageKeys,
    },
  },
  nbg_simplify: {
    film: 'card-payment',
    icon: { file: 'ethniki.png', name: 'NBG Simplify', width: [50, 30, 50] },
    service: 'NBG eCommerce',
    account: 'mid',
    label: 'nbg',
    wantsEmail: true,
    page: {
      path: 'nbg_simplify/frame.html',
      opens: 'framed',
      flag: 'nbgSimplifyPopupOpen',
      margin: [20, 40],
      keys: cardPageKeys,
    },
  },
  mypos: {
    film: 'card-payment',
    icon: { file: 'mypos.png', name: 'myPOS', width: [40, 40] },
    service: 'MyPOS',
    account: 'mid',
    label: 'mypos',
    savesCards: true,
    page: { path: 'mypos/frame.html', opens: 'outside', ownHost: true, margin: [0, 25], keys: cardPageKeys },
  },
  eurobank: {
    film: 'card-payment',
    icon: { file: 'eurobank.png', name: 'Eurobank', width: [35, 35, 70] },
    service: 'Worldline eCommerce',
    account: 'mid',
    label: 'eurobank',
    wantsEmail: true,
    wantsAddress: true,
    savesCards: true,
    page: {
      path: 'eurobank/frame.html',
      opens: 'outside',
      margin: [20, 40],
      keys: [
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
    film: null,
    icon: { file: 'paypal.png', width: [35, 35, 70] },
    service: null,
    label: 'paypal',
    confirmsLate: true,
    page: {
      path: 'paypal/frame.html',
      opens: 'outside-on-phones',
      flag: 'paypalPopupOpen',
      frame: [340, 384],
      keys: [...amountKeys, 'branch_link', ...lastKeys],
    },
  },
  klarna: {
    film: null,
    icon: null,
    service: null,
    confirmsLate: true,
    page: {
      path: 'klarna/frame.html',
      opens: 'framed',
      flag: 'klarnaPopupOpen',
      frame: [340, 384],
      keys: [...amountKeys, 'branch_link', ...lastKeys],
    },
  },
  braintree: {
    film: 'card-payment',
    icon: null,
    service: null,
    page: {
      path: 'braintree/frame.html',
      opens: 'framed',
      flag: 'braintreePopupOpen',
      frame: [350, 644],
      keys: [...amountKeys, 'order_id'],
    },
  },
};

/** Configurations may name methods that this app doesn't know; nothing can be done with them. */
export const isKnownGateway = (id: string | null | undefined): id is PaymentGatewayId =>
  !!id && Object.hasOwn(gateways, id);

export const gatewayOf = (id: string | null | undefined): Partial<Gateway> => (isKnownGateway(id) ? gateways[id] : {});

/** Whether an order is paid on a page of its bank; the server has names of its own for some that are not. */
export const isPaidOnline = (id: Order['selectedPaymentMethodID'] | null): boolean =>
  !!id && !id.startsWith('pre_') && (!isKnownGateway(id) || !!gateways[id].page);

/** The store's merchant account with a gateway; all of PayPal is one. */
export function accountOf(id: PaymentGatewayId, config: PaymentGatewayConfig | undefined): string | undefined {
  const { account } = gatewayOf(id);
  if (!config) return undefined;
  return id === 'paypal' ? id : account && config[account];
}
