import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { isEqual } from 'es-toolkit';
import { priceValue } from '../core/euro';
import type { InfoMessage } from '../core/records/group';
import type { Amount } from '../core/records/scalars';
import { injectState } from '../core/store/state';
import { messagesForPage } from '../ordering/info-messages/info-messages';
import { injectClock } from '../ui/dates/clock';
import { injectGroupText } from '../ui/texts/group-text';
import { MarkupPipe } from '../ui/texts/markup';

/** Section of the cart that shows messages: below the checkout button, or below the prices. */
export type CartSection = 'cart-list' | 'cart-prices';

const cartPositions = { 'cart-list': 'down_to_list', 'cart-prices': 'below_price' };

/** Returns the messages for a section. Leaves out messages whose condition for the order's total is not met. */
export function messagesForSection(
  messages: InfoMessage[],
  grandTotal: Amount | undefined,
  section: CartSection,
): InfoMessage[] {
  return messages.filter(
    message => (message.cartPosition || 'down_to_list') === cartPositions[section] && fitsAmount(message, grandTotal),
  );
}

function fitsAmount(message: InfoMessage, grandTotal: Amount | undefined): boolean {
  const { show_in_cart_amount_condition: condition, show_in_cart_amount: amount } = message;
  if (!message.show_in_cart_amount_condition_enabled || !condition || !priceValue(amount)) return true;
  if (!grandTotal) return false;
  const isReached = priceValue(amount) <= priceValue(grandTotal);
  return { over: isReached, under: !isReached }[condition] ?? false;
}

@Component({
  selector: 'app-cart-messages',
  imports: [MarkupPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (message of messages(); track message.id) {
      <div>
        @if (message.title) {
          <strong [innerHTML]="message.title | markup"></strong>
        }
        @if (message.description) {
          <p [innerHTML]="message.description | markup"></p>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
      font-size: var(--type-xs);
    }

    :host(:empty) {
      display: none;
    }

    strong {
      color: var(--cartWarningColor);
    }
  `,
})
export class CartMessagesComponent {
  readonly section = input.required<CartSection>();

  private readonly state = injectState();
  private readonly groupText = injectGroupText();
  private readonly grandTotal = this.state.select(({ cartPrices }) => cartPrices.cartPrices?.grand_total);

  private readonly now = injectClock();
  private readonly activeMessages = computed(
    () =>
      messagesForPage('cart', this.state.group(), this.state.currentStore(), this.now()).filter(({ view_type }) =>
        view_type?.includes('inline'),
      ),
    { equal: isEqual },
  );

  protected readonly messages = computed(() =>
    messagesForSection(this.activeMessages(), this.grandTotal(), this.section()).map(message => ({
      id: message.id,
      title: this.groupText(message.title),
      description: this.groupText(message.description),
    })),
  );
}
