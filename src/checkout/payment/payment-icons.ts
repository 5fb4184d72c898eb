import type { CardBrand } from '../../core/records/payment';

export interface PaymentIcon {
  /** File name in the folder with the bank icons. */
  file: string;
  /** Alternative text of the image. */
  name?: string;
  /**
   * Widths in pixels. `alone` is for the popup to choose a bank, which shows the icon instead of the bank's name. If
   * `alone` is missing, the icon is 30 px high in this popup.
   */
  widths: [list: number, tile: number, alone?: number];
  /** True if the colours are inverted in dark mode, because the icon is dark. */
  inverted?: boolean;
}

export const brandIcons: Record<CardBrand, PaymentIcon> = {
  visa: { file: 'visa.png', widths: [35, 20] },
  mastercard: { file: 'mastercard.png', widths: [35, 20] },
  maestro: { file: 'maestro.png', widths: [55, 20] },
  discover: { file: 'discover.png', widths: [55, 20] },
  diners: { file: 'diners.jpg', widths: [40, 20] },
  american: { file: 'american.png', widths: [88, 20] },
  googlePay: { file: 'googlepay.png', widths: [42, 42] },
  applePay: { file: 'applepay.png', widths: [42, 42] },
  googlePayTransparent: { file: 'google-pay.png', widths: [42, 42], inverted: true },
  applePayTransparent: { file: 'apple-pay.png', widths: [42, 42], inverted: true },
};

/** Returns the icons of the accepted card brands, in the order of `brandIcons`. */
export const brandIconsOf = (cards: Partial<Record<CardBrand, boolean>> = {}): PaymentIcon[] =>
  (Object.keys(brandIcons) as CardBrand[]).filter(brand => cards[brand]).map(brand => brandIcons[brand]);
