import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { sumBy } from 'es-toolkit';
import { priceValue } from '../core/euro';
import type { PreviousOrder } from '../core/records/catalog';
import { injectState } from '../core/store/state';
import { amountOf, totalOf } from '../products/cart-lines/line-notes';
import { formatDecimals } from '../products/prices/prices';
import { injectDialogs } from '../ui/dialogs';
import { StripComponent } from '../ui/strip';
import { EuroPipe } from '../ui/texts/euro';
import { orderAgainPopup } from './popups';

/** The customer's earlier orders at this store; a tap lets them order the products again. */
@Component({
  selector: 'app-previous-orders-slider',
  imports: [EuroPipe, StripComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (orders()?.length) {
      <h2>{{ 'catalog.previous-order.previous-orders' | translate }}</h2>
      <app-strip>
        @for (order of orders(); track order.order_id + '_' + order.store_id) {
          <button type="button" (click)="orderAgain(order)">
            <b>#{{ order.order_id }}</b>
            <span>
              @for (line of order.products; track $index) {
                <span>{{ amountOf(line, null).amount }} {{ line.name }}</span>
              }
            </span>
            @if (productTotalOf(order); as cost) {
              <b>{{ cost | euro }}</b>
            }
          </button>
        }
      </app-strip>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    h2 {
      padding: var(--space-3);
      color: var(--accent-text);
      font-size: var(--type-l);
    }

    app-strip {
      --strip-edge: var(--space-3);
    }

    button {
      display: flex;
      flex: none;
      flex-direction: column;
      width: 11.875rem;
      height: 7.0625rem;
      padding: var(--space-2) var(--space-3);
      border: 0;
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);
      font-size: var(--type-xs);
      font-weight: 600;
      text-align: start;
      cursor: pointer;
    }

    b {
      align-self: end;
      color: var(--accent-text);
    }

    /* Fades out further lines if there are more than three. */
    button > span {
      flex: 1;
      min-height: 0;
      overflow: hidden;
      mask-image: linear-gradient(black calc(100% - 8px), transparent);
    }

    span > span {
      display: block;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export class PreviousOrdersSliderComponent {
  protected readonly orders = injectState().select(({ previousOrders }) => previousOrders.previousOrders);
  protected readonly amountOf = amountOf;
  protected readonly productTotalOf = ({ products }: PreviousOrder) => {
    const cost = sumBy(products, line => priceValue(totalOf(line).current));
    return cost && formatDecimals(cost);
  };
  private readonly dialogs = injectDialogs();

  protected orderAgain({ order_id, store_id, products }: PreviousOrder) {
    void this.dialogs.open(orderAgainPopup, { order: { order_id, store_id }, lines: products });
  }
}
