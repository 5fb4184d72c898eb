import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { bankIcon } from '../core/pictures';
import type { CardIcon } from '../core/records/group';
import { injectState } from '../core/store/state';

interface Icon {
  file: string;
  /** Width or height in pixels. Only one is set, because the other is proportional. */
  width?: number;
  height?: number;
  alt?: string;
}

const icons: Record<CardIcon, Icon> = {
  visa: { file: 'visa.png', width: 35, alt: 'visa' },
  mastercard: { file: 'mastercard.png', width: 35, alt: 'mastercard' },
  maestro: { file: 'maestro.png', width: 55, alt: 'maestro' },
  discover: { file: 'discover.png', width: 55, alt: 'discover' },
  diners: { file: 'diners.jpg', width: 38, alt: 'diners' },
  american: { file: 'american.png', width: 88, alt: 'american' },
  klarna: { file: 'klarna-logo.png', height: 24, alt: 'klarna' },
  paypal: { file: 'paypal.png', height: 24, alt: 'paypal' },
  ticketrestaurant: { file: 'ticketrestaurant.png', height: 24 },
  mastercardsimple: { file: 'mastercard-simple.png', height: 30 },
  visasimple: { file: 'visa-simple.png', height: 28 },
  googlePay: { file: 'googlepay.png', width: 60, alt: 'google-pay' },
  applePay: { file: 'applepay.png', width: 60, alt: 'apple-pay' },
  xpay: { file: 'xpay.jpg', width: 70, alt: 'xpay' },
};

/** Logos of the payment methods that the group accepts. */
@Component({
  selector: 'app-card-icons',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (icon of visibleIcons(); track icon.file) {
      <img
        [src]="bankIcon(icon.file)"
        [alt]="icon.alt ?? ''"
        [style.width.px]="icon.width"
        [style.height.px]="icon.height"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 4px;
      align-items: center;
      justify-content: center;
    }
  `,
})
export class CardIconsComponent {
  private readonly group = injectState().group;
  protected readonly bankIcon = bankIcon;
  protected readonly visibleIcons = computed(() =>
    (Object.keys(icons) as CardIcon[]).filter(name => this.group()?.cardIcons?.[name]).map(name => icons[name]),
  );
}
