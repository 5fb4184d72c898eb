import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FinalPrice } from '../../checkout/price/final-price';
import { injectState } from '../../core/store/state';
import { EuroPipe } from '../../ui/texts/euro';

/** What an order still lacks to be delivered, and how far it has come. What is given to it is the way to add more. */
@Component({
  selector: 'app-minimum-order',
  imports: [EuroPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'status', '[class.former]': 'pending()' },
  template: `
    @if (missing(); as amount) {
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

    /* Takes no room, but has to be there before its words for them to be heard. */
    :host:empty {
      position: absolute;
    }

    div {
      display: grid;
      flex: 1;
      gap: var(--space-2);
      transition: opacity var(--calm);
    }

    /* Stays until the next price, or what is below would slip away from the finger that counts up a line. */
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
  protected readonly pending = inject(FinalPrice).pending;
  protected readonly missing = computed(() => {
    const { grand_total, amountToMinimumOrder } = this.prices() ?? {};
    // The price of an empty cart, which has no total, says nothing of the first product.
    return (!this.pending() || grand_total) && amountToMinimumOrder;
  });
  protected readonly progress = computed(() => {
    const minimum = Number(this.prices()?.minOrder);
    return minimum > 0 && 100 - (100 * Number(this.missing())) / minimum;
  });
}
