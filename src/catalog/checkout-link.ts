import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { selectCartTotal } from '../core/store/selectors';
import { injectState } from '../core/store/state';

@Component({
  selector: 'app-checkout-link',
  imports: [RouterLink, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <a routerLink="/cart" replaceUrl>{{ 'cart.cart-components.cart-list.checkout' | translate }} {{ total() }}</a>
  `,
  styles: `
    :host {
      display: block;
    }

    a {
      display: grid;
      place-content: center;
      min-height: 48px;
      padding: 0 var(--space-5);
      border-radius: var(--buttonsBorderRadius);
      background: var(--accent);
      color: var(--accent-contrast);
      font-weight: 700;
      font-variant-numeric: tabular-nums;
      text-decoration: none;
    }
  `,
})
export class CheckoutLinkComponent {
  protected readonly total = injectState().select(selectCartTotal);
}
