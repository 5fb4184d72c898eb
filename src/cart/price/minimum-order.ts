import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FinalPrice } from '../../checkout/price/final-price';
import { priceValue } from '../../core/euro';
import { injectState } from '../../core/store/state';
import { EuroPipe } from '../../ui/texts/euro';

/**
 * Shows how much is missing to the minimum order, with a progress bar. Projected content is a link to add more
 * products.
 */
@Component({
  selector: 'app-minimum-order',
  imports: [EuroPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'status', '[class.former]': 'isPricePending()' },
  template: `
    @if (missingAmount(); as amount) {
      <div>
        <p>
          {{ 'cart.cart-components.cart-list.you-need' | translate }} {{ amount | euro }}
          {{ 'cart.cart-components.cart-list.in-order-to-reach-the-min-order' | translate }}
        </p>
        @if (progress(); as share) {
          <span role="presentation"><i [style.width.%]="share"></i></span>
        }
      </div>
      <ng-content />
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      color: var(--ion-color-danger);
      font-size: var(--type-xs);
      font-weight: 600;
    }

    /* Screen readers announce a text only if its element exists before the text appears. So the empty element stays,
       but takes no space. */
    :host:empty {
      position: absolute;
    }

    div {
      display: grid;
      flex: 1;
      gap: var(--space-2);
      transition: opacity var(--calm);
    }

    /* Keeps the old text visible until the next price. Otherwise the buttons below would move while the customer
       taps them. */
    :host(.former) div {
      opacity: 0.4;
      transition-delay: 0.2s;
    }

    span {
      height: 4px;
      overflow: hidden;
      border-radius: var(--round);
      background: var(--line);
    }

    i {
      display: block;
      height: 100%;
      border-radius: inherit;
      background: var(--accent);
      transition: width var(--calm);
    }
  `,
})
export class MinimumOrderComponent {
  private readonly prices = injectState().select(({ cartPrices }) => cartPrices.cartPrices);
  protected readonly isPricePending = inject(FinalPrice).pending;
  protected readonly missingAmount = computed(() => {
    const { grand_total, amountToMinimumOrder } = this.prices() ?? {};
    // While the first price of a cart is pending, `amountToMinimumOrder` still belongs to the empty cart, so it is not
    // shown.
    return (!this.isPricePending() || grand_total) && amountToMinimumOrder;
  });
  protected readonly progress = computed(() => {
    const minimum = priceValue(this.prices()?.minOrder);
    return minimum > 0 && 100 - (100 * Number(this.missingAmount())) / minimum;
  });
}
