import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { selectedExtraChoices } from '../../checkout/price/order-extras';
import { euro, priceValue } from '../../core/euro';
import type { CartCustomOption, CartCustomOptionChoice } from '../../core/records/cart';
import type { Amount } from '../../core/records/scalars';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { QuantityComponent } from '../../ui/quantity';
import { EuroPipe } from '../../ui/texts/euro';
import { textFor } from '../../ui/texts/text-for';
import {
  lacksChoice,
  missedMinimum,
  nextQuantity,
  tipsOf,
  withToggledChoice,
  withChangedChoice,
  missingChoiceText,
} from './extras-rules';

/** One extra of the order: checkboxes, radio buttons, text fields or quantities. */
@Component({
  selector: 'app-custom-option',
  imports: [EuroPipe, QuantityComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './custom-option.html',
  styleUrl: './custom-option.scss',
})
export class CustomOptionComponent {
  readonly option = input.required<CartCustomOption>();
  /** Total of the order, for choices with a minimum order. */
  readonly total = input<Amount>();

  /** Emits each change as a function, because `option` may lack the last tap or the store's latest settings. */
  readonly changed = output<(option: CartCustomOption) => CartCustomOption>();

  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  protected readonly missingText = missingChoiceText;

  protected readonly isRadio = computed(() => this.option().type === 'radio');
  protected readonly isMissing = computed(() => lacksChoice(this.option()));
  private readonly hasTipButtons = computed(
    () => this.option().preNameId === 'delivery_tip' && !!this.option().deliveryTipButtonsDesign && !this.isRadio(),
  );
  protected readonly description = computed(
    () => textFor(this.option().translations?.description, this.state.language()) || this.option().description,
  );
  protected readonly choices = computed(() => {
    const option = this.option();
    const selectedChoices = selectedExtraChoices(option);
    return (option.choices ?? []).map(choice => {
      const [title, price, qty] = [this.titleOf(choice), priceValue(choice.price), choice.qty ?? 0];
      return {
        choice,
        title,
        tips: this.hasTipButtons() ? tipsOf(choice.price) : [],
        label: price ? `${title} - ${euro(price.toFixed(2))}` : title,
        isSelected: selectedChoices.includes(choice),
        subtotal: price && qty > 1 ? (price * qty).toFixed(2) : '',
        missedMinimum: selectedChoices.includes(choice) && missedMinimum(option, choice, this.total()),
      };
    });
  });

  protected titleOf({ title, translations }: CartCustomOption | CartCustomOptionChoice): string {
    return textFor(translations?.title, this.state.language()) || title || '';
  }

  protected toggle(choice: CartCustomOptionChoice, isShownSelected: boolean) {
    this.changed.emit(option => {
      // The page may not show yet that a tap on another radio button has deselected this one.
      const isSelected = selectedExtraChoices(option).some(({ timestamp }) => timestamp === choice.timestamp);
      return withToggledChoice(option, choice, !(isShownSelected && isSelected));
    });
  }

  /** Saves the text with every letter, because the customer may send the order right after typing. */
  protected setText({ timestamp }: CartCustomOptionChoice, event: Event) {
    const { value: text } = event.target as HTMLInputElement;
    this.changed.emit(option => withChangedChoice(option, timestamp, { text, selected: !!text }));
  }

  protected changeQuantity({ timestamp }: CartCustomOptionChoice, direction: 'decrease' | 'increase') {
    this.changed.emit(option => {
      const choice = option.choices!.find(current => current.timestamp === timestamp)!;
      const qty = nextQuantity(option, choice, direction, this.presetQuantity(choice));
      if (qty !== undefined) return withChangedChoice(option, timestamp, { qty, selected: qty > 0 });
      const limit = direction === 'increase' ? 'max' : 'min';
      void this.dialogs.alert(`cart.cart-components.cart-custom-options.quantity-options.${limit}-quantity`);
      return option;
    });
  }

  /** Returns the quantity that the store has preselected. */
  private presetQuantity({ timestamp }: CartCustomOptionChoice) {
    const options = this.state.currentStore()?.cartCustomOptions;
    const storeOption = options?.find(option => option.timestamp === this.option().timestamp);
    return storeOption?.choices?.find(choice => choice.timestamp === timestamp)?.qty;
  }

  protected setQuantity({ timestamp }: CartCustomOptionChoice, qty: number) {
    this.changed.emit(option => withChangedChoice(option, timestamp, { qty, selected: qty > 0 }));
  }

  /** Handles Space and Enter like a tap, because browsers ignore these keys on a selected radio button. */
  protected handleKey(event: Event, choice: CartCustomOptionChoice, isShownSelected: boolean) {
    event.preventDefault();
    if (!(event as KeyboardEvent).repeat) this.toggle(choice, isShownSelected);
  }
}
