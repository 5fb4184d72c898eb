import { ChangeDetectionStrategy, Component, computed, forwardRef, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { euro } from '../core/euro';
import type { Order } from '../core/records/order';
import type { BundleOptions, OptionChoice, Product, ProductOption } from '../core/records/product';
import { isSoldByWeight } from '../products/cart-lines/cart-lines';
import { totalOf } from '../products/cart-lines/line-notes';
import { conditionsMet } from '../products/options/choices';
import { formatDecimals, pickPrice } from '../products/prices/prices';
import { FormerPriceComponent } from '../ui/former-price';
import { IconComponent } from '../ui/icon';
import { EuroPipe } from '../ui/texts/euro';
import { isZero, priceOrderType } from './order-facts';

/** Product of an order with its options. Also used for the products inside a bundle. */
@Component({
  selector: 'app-order-details-product-item',
  imports: [FormerPriceComponent, forwardRef(() => OrderDetailsProductItemOptionsComponent), TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @let product = this.product();
    <div class="line">
      <p>
        {{ quantity() }} <b>{{ product.name }}</b>
        @if (product.promotionDescription; as text) {
          <span class="note">{{ text }}</span>
        }
        @if (isUnavailable()) {
          <span class="note">{{ 'orders.not_available' | translate }}</span>
        }
      </p>
      @if (product.gift) {
        <b class="note">{{ 'orders.free' | translate }}</b>
      } @else {
        @let price = displayedPrice();
        @if (price.former; as text) {
          <s [formerPrice]="text"></s>
        }
        @if (price.current; as text) {
          <b [class.note]="price.former">{{ text }}</b>
          @if (!chargedTotal().current && isMoreThanOne()) {
            <small>{{ 'orders.each' | translate }}</small>
          }
        }
      }
    </div>
    @for (option of product.options; track option.option_id) {
      <app-order-details-product-item-options [option]="option" [product]="product" [order]="order()" />
    }
  `,
  styles: `
    :host {
      display: block;
    }

    .line {
      display: flex;
      align-items: baseline;
      gap: var(--space-2);
      font-variant-numeric: tabular-nums;
    }

    p {
      flex: 1;
    }

    .note {
      color: color-mix(in srgb, var(--ion-color-danger) 80%, var(--text));
    }

    p .note {
      display: block;
      font-size: var(--type-xs);
    }
  `,
})
export class OrderDetailsProductItemComponent {
  readonly product = input.required<Product>();
  readonly order = input.required<Order>();
  /** For a part of a bundle: settings of its choice, or null if there are none. Otherwise `undefined`. */
  readonly bundle_options = input<BundleOptions | null>();
  readonly hideZeroPrices = input(false);

  /** False for a preorder of a product that can only be preordered, because its field `available` is always false. */
  protected readonly isUnavailable = computed(() => {
    const { available, tags } = this.product();
    const isForPreorderOnly = tags?.availableForPreorder || tags?.initializationActivePreorder;
    return available === false && !(this.order().preorder && isForPreorderOnly);
  });
  protected readonly quantity = computed(() => {
    const { quantity = 1, quantity_step_kind, disable_qty } = this.product();
    const bundleOptions = this.bundle_options();
    if (bundleOptions !== undefined) return bundleOptions?.enable_bundle_product_quantity ? `${quantity} X` : '';
    return isSoldByWeight(this.product())
      ? `${quantity}${quantity_step_kind || (disable_qty ? '' : 'x')}`
      : `${quantity} X`;
  });

  protected readonly isMoreThanOne = computed(
    () => Number(this.product().quantity) > 1 && !isSoldByWeight(this.product()),
  );

  /** Total of the line, including options. Empty inside a bundle, whose own line has the total. */
  protected readonly chargedTotal = computed(() =>
    this.bundle_options() === undefined ? totalOf(this.product(), this.hideZeroPrices()) : { former: '', current: '' },
  );
  /** `chargedTotal`, or the price of one piece if the order has no total for the line. */
  protected readonly displayedPrice = computed(() => {
    if (this.chargedTotal().current) return this.chargedTotal();
    const { price, specialPrice } = this.product();
    const regularPrice = pickPrice(this.product(), priceOrderType(this.order()));
    const text = regularPrice && !(this.hideZeroPrices() && isZero(price ?? 0)) ? this.formatPrice(regularPrice) : '';
    return specialPrice && !isZero(specialPrice)
      ? { former: text, current: this.formatPrice(specialPrice) }
      : { former: '', current: text };
  });

  private formatPrice(price: number | string) {
    const { quantity_step_kind: unit } = this.product();
    return `${euro(formatDecimals(price))}${unit && isSoldByWeight(this.product()) ? `/${unit}` : ''}`;
  }
}

/** Selected choices of one option of an ordered product. */
@Component({
  selector: 'app-order-details-product-item-options',
  imports: [EuroPipe, IconComponent, OrderDetailsProductItemComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @let option = this.option();
    @if (option.type === 'field') {
      @if (option.text) {
        <p>
          <b>{{ option.title }}:</b> {{ option.text }}
        </p>
      }
    } @else if (isShown()) {
      <p>
        <b>
          @if (option.promo && !option.doNotPrint) {
            <app-icon src="assets/icons/coupon.svg" />
          }
          {{ option.doNotPrint ? '' : option.title }}
          @if (option.parent_free && option.option_parent_total_price === 0) {
            {{ 'orders.free' | translate }}
          } @else if (option.option_parent_total_price) {
            {{ option.option_parent_total_price | euro }}
          }
        </b>
        @if (showsChoicesComment()) {
          {{ option.choicesComment }}
        } @else if (!option.bundle) {
          @for (choice of selectedChoices(); track choice.choice_id) {
            <span>
              @if (choice.promo && !product().promo) {
                <app-icon src="assets/icons/coupon.svg" />
              }
              {{ choice.printLabel || choice.title }}
              @if (choice.availableTotal === false) {
                <b class="gone">({{ 'orders.not_available' | translate }})</b>
              }
              <b>
                @if (choice.choicePriceComment; as comment) {
                  {{ comment }}
                } @else {
                  {{ choice.isFree ? ('orders.free_choice' | translate) : '' }} {{ price(choice) }}
                }
              </b>
            </span>
          }
        }
      </p>
      @if (option.bundle && !showsChoicesComment()) {
        @for (choice of selectedChoices(); track choice.choice_id) {
          @if (choice.bundled_product; as child) {
            <app-order-details-product-item
              [product]="child"
              [bundle_options]="choice.bundle_options ?? null"
              [order]="order()"
            />
          }
        }
      }
    }
  `,
  styles: `
    :host {
      display: block;
      padding-left: var(--space-3);
      color: var(--text-soft);
      font-size: var(--type-xs);
    }

    b {
      font-weight: 600;
    }

    .gone {
      color: var(--ion-color-danger);
    }
  `,
})
export class OrderDetailsProductItemOptionsComponent {
  readonly option = input.required<ProductOption>();
  readonly product = input.required<Product>();
  readonly order = input.required<Order>();

  /** In a bundle, only choices with a product are listed. */
  protected readonly selectedChoices = computed(() => {
    const { bundle, choices = [] } = this.option();
    return choices.filter(choice => choice.is_preselected && (!bundle || choice.bundled_product));
  });
  protected readonly showsChoicesComment = computed(
    () => this.option().type === 'checkbox' && !!this.option().reverseChoices && !!this.option().choicesComment,
  );
  protected readonly isShown = computed(
    () => conditionsMet(this.option()) && (this.selectedChoices().length > 0 || this.showsChoicesComment()),
  );

  /**
   * Returns the price of a choice. For "altdinein" orders, this is the normal dine-in price, because only products have
   * separate "altdinein" prices.
   */
  protected price(choice: OptionChoice) {
    const orderType = priceOrderType({ ...this.order(), table_alt_dinein: false });
    const price = pickPrice(choice, orderType);
    return isZero(price ?? 0) ? '' : euro(formatDecimals(price));
  }
}
