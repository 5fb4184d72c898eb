import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { partition } from 'es-toolkit';
import { extrasToSend, isAutomatic, selectOrderMethods } from '../../checkout/price/order-extras';
import type { CartCustomOption } from '../../core/records/cart';
import { AddUpdateCustomOptionSelection } from '../../core/store/cart';
import { registerCheckoutValidator } from '../../core/store/checkout-validators';
import { injectState } from '../../core/store/state';
import { cartCount } from '../../products/cart-lines/cart-lines';
import { EuroPipe } from '../../ui/texts/euro';
import { explainAutomaticExtra } from './automatic-extras';
import { CartOptions } from './cart-options';
import { CustomOptionComponent } from './custom-option';
import { validateExtras, availableExtras } from './extras-rules';

/**
 * Extras of the whole order: first those that the customer can choose, then those that the app adds, such as bags.
 * Validates the extras for the checkout, even if there are none to show.
 */
@Component({
  selector: 'app-cart-custom-options',
  imports: [CustomOptionComponent, EuroPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (list of optionLists(); track list.id) {
      <div [id]="list.id">
        @for (option of list.options; track option.timestamp) {
          <app-custom-option [option]="option" [total]="total()" (changed)="changeOption(option, $event)" />
        }
      </div>
    }
    @for (row of automaticExtras(); track row.title) {
      <p>
        <span>
          <b>{{ row.title }}</b>
          {{ row.reason }}
        </span>
        {{ row.total | euro }}
      </p>
    }
  `,
  styles: `
    :host,
    div {
      display: grid;
      gap: var(--space-3);
    }

    p {
      display: flex;
      gap: var(--space-3);
      justify-content: space-between;
      font-variant-numeric: tabular-nums;
    }

    span {
      flex: 1;
      color: var(--text-soft);
      font-size: var(--type-xs);
    }

    b {
      display: block;
      color: var(--text);
      font-size: var(--type-s);
      font-weight: 600;
    }
  `,
})
export class CartCustomOptionsComponent {
  private readonly state = injectState();
  private readonly translateService = inject(TranslateService);
  private readonly orderMethods = this.state.select(selectOrderMethods);
  private readonly lines = this.state.select(({ cart }) => cart.products ?? []);
  private readonly options = this.state.select(
    ({ cartCustomOptionsSelections }) => cartCustomOptionsSelections.cartCustomOptionsSelections ?? [],
  );
  private readonly extras = this.state.select(state => extrasToSend(state));
  protected readonly total = this.state.select(({ cartPrices }) => cartPrices.cartPrices?.grand_total);

  private readonly availableOptions = computed(() =>
    this.state.currentStore()?.cartCustomOptionsActive && this.lines().length
      ? availableExtras(this.options(), this.orderMethods())
      : [],
  );
  protected readonly optionLists = computed(() => {
    const [optionsWithQuantity, others] = partition(this.availableOptions(), ({ qtyEnabled }) => !!qtyEnabled);
    return [
      { id: 'cart-custom-options-no-quantity', options: others },
      { id: 'cart-custom-options-quantity', options: optionsWithQuantity },
    ].filter(({ options }) => options.length);
  });

  protected readonly automaticExtras = computed(() => {
    this.translateService.currentLang();
    const lines = this.lines();
    const context = {
      taxedProductCount: cartCount(lines.filter(({ plasticWrapperTax }) => plasticWrapperTax)),
      hasEnvironmentalFee: this.options().some(option => option.enviromental_fee_translations),
    };
    const extrasByApp = lines.length ? this.extras().filter(isAutomatic) : [];
    return extrasByApp.flatMap(extra =>
      explainAutomaticExtra(extra, context, key => this.translateService.instant(key)),
    );
  });

  constructor() {
    inject(CartOptions).startListening();
    registerCheckoutValidator('cart-custom-options', () =>
      validateExtras(this.availableOptions(), this.total(), key => this.translateService.instant(key)),
    );
  }

  protected changeOption({ timestamp }: CartCustomOption, change: (option: CartCustomOption) => CartCustomOption) {
    const option = this.options().find(current => current.timestamp === timestamp);
    if (option) this.state.dispatch(new AddUpdateCustomOptionSelection(change(option)));
  }
}
