import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { selectCartTotal, selectIsPriceLoading } from '../core/store/selectors';
import { injectState } from '../core/store/state';

@Component({
  selector: 'app-checkout-link',
  imports: [RouterLink, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <a routerLink="/cart" replaceUrl>
      {{ 'cart.cart-components.cart-list.checkout' | translate }}
      <span [class.old]="isPriceLoading()">{{ total() }}</span>
    </a>
  `,
  styles: `
    :host {
      display: block;
    }

    a {
      display: flex;
      gap: 0 var(--space-1);
      align-items: center;
      justify-content: center;
      min-height: 48px;
      padding: 0 var(--space-5);
      border-radius: var(--buttonsBorderRadius);
      background: var(--accent);
      color: var(--accent-contrast);
      font-weight: 700;
      font-variant-numeric: tabular-nums;
      text-decoration: none;
    }

    span {
      transition: opacity var(--calm);
    }

    .old {
      opacity: 0.4;
    }
  `,
})
export class CheckoutLinkComponent {
  private readonly state = injectState();
  protected readonly total = this.state.select(selectCartTotal);
  protected readonly isPriceLoading = this.state.select(selectIsPriceLoading);
}
