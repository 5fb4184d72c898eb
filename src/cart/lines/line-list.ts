import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { registerCheckoutValidator } from '../../core/store/checkout-validators';
import { injectState } from '../../core/store/state';
import { CartLineActions } from '../../products/cart-lines/cart-line-actions';
import { injectLineContext } from '../../products/cart-lines/line-context';
import { isOutsideDeliveryArea, problemsOf } from '../../products/cart-lines/line-notes';
import { CartLineComponent } from './cart-line';
import { LineCatalogData } from './line-catalog-data';

const undeliverableKey = 'popups.product-valid-delivery-areas-popup.product-is-valid-only-for-these-delivery-areas';

/**
 * Lines of the cart, as shown on the cart page and in the side cart. Projected content appears beside the button that
 * clears the cart.
 */
@Component({
  selector: 'app-line-list',
  imports: [CartLineComponent, IonButton, TranslatePipe],
  providers: [LineCatalogData],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (line of lines(); track line.cart_id) {
      <app-cart-list-product-item
        [attr.id]="line === invalidLine()?.line ? 'faulty-line' : null"
        [cartProduct]="line"
        [context]="context()"
        [picture]="catalogData.pictureOf(line)"
      />
    }
    <div>
      @if (lines()?.length) {
        <ion-button size="small" fill="clear" color="danger" (click)="lineActions.confirmClear()">
          {{ 'cart.cart-components.cart-list.clear-cart' | translate }}
        </ion-button>
      }
      <ng-content />
    </div>
  `,
  styles: `
    :host {
      display: block;
      container-type: inline-size;
    }

    app-cart-list-product-item + app-cart-list-product-item {
      border-top: 1px solid var(--line);
    }

    div {
      display: flex;
      justify-content: space-between;
    }
  `,
})
export class LineListComponent {
  private readonly state = injectState();
  protected readonly catalogData = inject(LineCatalogData);
  protected readonly lineActions = inject(CartLineActions);

  protected readonly lines = this.state.select(({ cart }) => cart.products);
  private readonly points = this.state.select(({ cartPrices }) => cartPrices.cartPrices?.currentOrderPoints);

  protected readonly context = injectLineContext(this.points);

  /** The first line that can't be ordered, with the reason. */
  protected readonly invalidLine = computed(() => {
    const context = this.context();
    for (const line of this.lines() ?? []) {
      const [problem = isOutsideDeliveryArea(line, context) && context.translate(undeliverableKey)] = problemsOf(
        line,
        context,
      );
      if (problem) return { line, problem };
    }
    return undefined;
  });

  constructor() {
    registerCheckoutValidator('cart-lines', () => {
      const { line, problem } = this.invalidLine() ?? {};
      return { errorMessages: line ? [`${line.name}: ${problem}`] : [] };
    });
  }
}
