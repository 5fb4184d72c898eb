import type { CardBrand, PaymentGatewayId } from '../core/records/payment';

export interface PaymentIcon {
  /** Among the bank icons of the static data. */
  file: string;
  /** Read aloud where only the picture tells methods apart. */
  name?: string;
  /** In pixels: in a list, and on a tile, where there is less room. */
  width: [list: number, tile: number];
  /** Dark lines, which have to turn light on a dark page. */
  inverted?: boolean;
}

export const brandIcons: Record<CardBrand, PaymentIcon> = {
  visa: { file: 'visa.png', width: [35, 20] },
  mastercard: { file: 'mastercard.png', width: [35, 20] },
  maestro: { file: 'maestro.png', width: [55, 20] },
  discover: { file: 'discover.png', width: [55, 20] },
  diners: { file: 'diners.jpg', width: [40, 20] },
  american: { file: 'american.png', width: [88, 20] },
  googlePay: { file: 'googlepay.png', width: [42, 42] },
  applePay: { file: 'applepay.png', width: [42, 42] },
  googlePayTransparent: { file: 'google-pay.png', width: [42, 42], inverted: true },
  applePayTransparent: { file: 'apple-pay.png', width: [42, 42], inverted: true },
};

const ethniki: PaymentIcon = { file: 'ethniki.png', name: 'Ethniki', width: [50, 30] };

/** The sign of the bank behind a payment method. */
export const bankIcons: Partial<Record<PaymentGatewayId, PaymentIcon>> = {
  paypal: { file: 'paypal.png', width: [35, 35] },
  viva: { file: 'viva.png', name: 'Viva', width: [50, 50], inverted: true },
  piraeus: { file: 'piraeus.png', name: 'Piraeus', width: [20, 18] },
  nexi: { file: 'xpay-transparent.png', name: 'Nexi', width: [35, 35], inverted: true },
  alpha: { file: 'alpha.png', name: 'Alpha', width: [45, 50] },
  ethniki,
  nbg_simplify: { ...ethniki, name: 'NBG Simplify' },
  mypos: { file: 'mypos.png', name: 'myPOS', width: [40, 40] },
  eurobank: { file: 'eurobank.png', name: 'Eurobank', width: [35, 35] },
  sumup: { file: 'sumup.png', name: 'SumUp', width: [45, 40], inverted: true },
};

/** In the order in which they stand beside a method. */
export const brandIconsOf = (cards: Partial<Record<CardBrand, boolean>> = {}): PaymentIcon[] =>
  (Object.keys(brandIcons) as CardBrand[]).filter(brand => cards[brand]).map(brand => brandIcons[brand]);
