import type { CardBrand } from '../../core/records/payment';

export interface PaymentIcon {
  /** Among the bank icons of the static data. */
  file: string;
  /** Read aloud where only the picture tells methods apart. */
  name?: string;
  /** In pixels: in a list; on a tile, where there is less room; and where it is the whole name, if it is not just 30 high. */
  width: [list: number, tile: number, alone?: number];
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

/** In the order in which they stand beside a method. */
export const brandIconsOf = (cards: Partial<Record<CardBrand, boolean>> = {}): PaymentIcon[] =>
  (Object.keys(brandIcons) as CardBrand[]).filter(brand => cards[brand]).map(brand => brandIcons[brand]);
