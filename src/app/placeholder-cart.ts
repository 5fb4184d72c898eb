import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { CartPricesComponent } from '../cart/cart-prices';
import { injectState } from '../core/store/state';
import { PageComponent } from '../frame/page';
import { CartLineActions } from '../products/cart-line-actions';
import { ProductOpener } from '../products/product-opener';
import { QuantityComponent } from '../ui/quantity';
import { PlaceholderOrderComponent } from './placeholder-order';

// TODO(land): the cart page
@Component({
  selector: 'app-placeholder-cart',
  imports: [CartPricesComponent, PageComponent, PlaceholderOrderComponent, QuantityComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page title="cart.title" back="/catalog" [tabs]="false">
      <section>
        <ul aria-label="cart">
          @for (line of lines(); track line.cart_id) {
            <li>
              <button type="button" (click)="opener.open(line)">
                {{ line.quantity }} {{ line.name }} {{ line.productTotal }}€
              </button>
              <app-quantity [quantity]="line.quantity ?? 1" (changing)="actions.step(line.cart_id, $event)" />
            </li>
          }
        </ul>
        <app-cart-prices />
      </section>
      <app-placeholder-order />
    </app-page>
  `,
  styles: `
    section {
      max-width: 480px;
      margin: var(--space-4) auto;
      padding: var(--space-4);
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);
    }
  `,
})
export class PlaceholderCartPage {
  protected readonly actions = inject(CartLineActions);
  protected readonly opener = inject(ProductOpener);
  protected readonly lines = injectState().select(({ cart }) => cart.products);
}
