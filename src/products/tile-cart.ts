import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EnvironmentInjector,
  computed,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { CartProduct, Product } from '../core/records/product';
import { moveFocus } from '../ui/autofocus';
import { doubleTapDelay } from '../ui/double-tap-guard';
import { QuantityComponent } from '../ui/quantity';
import { SpinnerLabelDirective } from '../ui/spinner-label';
import { isOrderable } from './availability/availability';
import { CartLineActions } from './cart-lines/cart-line-actions';
import { isSoldByWeight } from './cart-lines/cart-lines';
import { QuickAdd } from './cart-lines/quick-add';
import { ProductOpener } from './product-opener';

/** Button on a product card that adds the product to the cart, then changes its quantity. */
@Component({
  selector: 'app-tile-cart',
  imports: [QuantityComponent, SpinnerLabelDirective, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (showsQuantity()) {
      @let cartLine = line()!;
      <app-quantity
        solid
        compact
        [name]="cartLine.name"
        [quantity]="cartLine.quantity ?? 1"
        [unit]="unit()"
        [plusDisabled]="!isOrderable()"
        (stepped)="step($event)"
      />
    } @else {
      <button
        type="button"
        class="add"
        [disabled]="!isOrderable()"
        [attr.aria-disabled]="isAdding() || null"
        (click)="add($event)"
      >
        @if (isAdding()) {
          <i class="spinner"></i>
        } @else {
          {{ 'product-details.add' | translate }}
        }
        <span class="heard">{{ product().name }}</span>
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
      margin: 0 var(--space-1) 5px;
    }

    app-quantity {
      display: flex;
      justify-content: space-between;
    }

    .add {
      position: relative;
      width: 100%;
      /* Touch target; the visible button is smaller. */
      min-height: 44px;
      padding: 8px 0;
      border: 0;
      background: none;
      color: var(--accent-contrast);
      font-weight: 700;
      isolation: isolate;
      cursor: pointer;
    }

    .add::before {
      position: absolute;
      z-index: -1;
      inset: 4px 0;
      border-radius: var(--buttonsBorderRadius);
      background: var(--accent);
      content: '';
    }

    .add:active::before {
      filter: brightness(0.85);
    }

    .spinner {
      width: 20px;
      height: 20px;
      vertical-align: middle;
    }

    .add:disabled {
      opacity: 0.35;
      cursor: default;
    }
  `,
})
export class TileCartComponent {
  readonly product = input.required<Product>();
  /** First cart line with this product. */
  readonly line = input<CartProduct>();

  protected readonly isOrderable = computed(() => isOrderable(this.product()));
  private readonly optionCount = computed(() => this.product().num_of_options ?? 0);
  /**
   * False for products with several options, because the cart may contain them in several lines. Also false if the
   * quantity of the line is fixed.
   */
  protected readonly showsQuantity = computed(
    () => this.optionCount() <= 1 && !!this.line() && !this.line()!.disable_qty,
  );
  protected readonly unit = computed(() => (isSoldByWeight(this.line()!) ? this.line()!.quantity_step_kind : null));

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(EnvironmentInjector);
  private readonly quickAdd = inject(QuickAdd);
  private readonly lineActions = inject(CartLineActions);
  /** True while the product's details are being fetched. False once the cart is emptied, which cancels the addition. */
  protected readonly isAdding = linkedSignal({ source: this.lineActions.clearCount, computation: () => false });
  private readonly opener = inject(ProductOpener);

  /**
   * Adds the product, or opens its details. Stops the event, because a click on the surrounding card opens the details,
   * too.
   */
  protected async add(event: Event) {
    event.stopPropagation();
    if (this.isAdding()) return;
    const product = this.product();
    if (this.optionCount() !== 1) {
      const cart_id = this.optionCount() ? undefined : this.line()?.cart_id;
      return void this.opener.open(product, { cart_id });
    }
    this.isAdding.set(true);
    const clearCount = this.lineActions.clearCount();
    await this.quickAdd.add(product);
    // After emptying the cart, the customer may have tapped again.
    if (this.lineActions.clearCount() !== clearCount) return;
    this.isAdding.set(false);
    // Plus and minus now replace the button. Ignores taps for a moment, because the second tap of a double tap was
    // meant for the button.
    this.host.animate({ pointerEvents: ['none', 'none'] }, doubleTapDelay);
    moveFocus(this.host, this.injector, 'button:last-of-type');
  }

  protected async step(direction: 'increase' | 'decrease') {
    await this.lineActions.step(this.line()!.cart_id, direction);
    moveFocus(this.host, this.injector, 'button:last-of-type');
  }
}
