import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { CartProduct } from '../../core/records/product';
import { productAreasPopup } from '../../product-details/popups';
import { CartLineActions } from '../../products/cart-lines/cart-line-actions';
import { isSoldByWeight } from '../../products/cart-lines/cart-lines';
import {
  type LineContext,
  amountOf,
  isOutsideDeliveryArea,
  notesOf,
  pointsOf,
  problemsOf,
  totalOf,
} from '../../products/cart-lines/line-notes';
import { OptionSummaryComponent } from '../../products/options/option-summary';
import { summaryOf } from '../../products/options/summary';
import { ProductOpener } from '../../products/product-opener';
import { injectDialogs } from '../../ui/dialogs';
import { FormerPriceComponent } from '../../ui/former-price';
import { IconComponent } from '../../ui/icon';
import { PictureComponent } from '../../ui/picture';
import { QuantityComponent } from '../../ui/quantity';
import { PointsWordPipe } from '../../ui/texts/points-word';

/** A line of the cart with its options and price, and the reasons why it can't be ordered. */
@Component({
  selector: 'app-cart-list-product-item',
  imports: [
    FormerPriceComponent,
    IconComponent,
    OptionSummaryComponent,
    PictureComponent,
    QuantityComponent,
    PointsWordPipe,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './cart-line.html',
  styleUrl: './cart-line.scss',
})
export class CartLineComponent {
  readonly cartProduct = input.required<CartProduct>();
  readonly context = input.required<LineContext>();
  readonly picture = input<string>();

  private readonly opener = inject(ProductOpener);
  private readonly lineActions = inject(CartLineActions);
  private readonly dialogs = injectDialogs();
  protected readonly keyPrefix = 'cart.cart-components.cart-list.cart-list-product-item';

  protected readonly amount = computed(() => amountOf(this.cartProduct(), this.context().orderType));
  protected readonly unit = computed(() =>
    isSoldByWeight(this.cartProduct()) ? this.cartProduct().quantity_step_kind : null,
  );
  protected readonly total = computed(() =>
    totalOf(this.cartProduct(), this.context().group?.design_settings?.hideZeroPrices),
  );
  protected readonly points = computed(() => pointsOf(this.cartProduct(), this.context()));
  protected readonly notes = computed(() => notesOf(this.cartProduct(), this.context()));
  protected readonly problems = computed(() => problemsOf(this.cartProduct(), this.context()));
  protected readonly isUndeliverable = computed(() => isOutsideDeliveryArea(this.cartProduct(), this.context()));
  /** True if the customer can't change the quantity. */
  protected readonly isQuantityFixed = computed(
    () => !!(this.cartProduct().gift || this.cartProduct().quantityOnlyFromChoices),
  );

  private readonly hasBundle = computed(() =>
    this.cartProduct().options?.some(
      ({ bundle, choices }) => bundle && choices?.some(choice => choice.bundle && choice.is_preselected),
    ),
  );
  /** True while the line shows its details. Once opened, they stay open. */
  protected readonly showsDetails = linkedSignal<boolean, boolean>({
    source: () => !!this.hasBundle() || !!this.context().group?.cartChoicesAlwaysOpen,
    computation: (open, previous) => open || !!previous?.value,
  });
  protected readonly hasDetails = computed(
    () => summaryOf(this.cartProduct(), this.context().orderType, this.context().translate).length > 0,
  );

  protected edit() {
    void this.opener.open(this.cartProduct());
  }

  protected showAreas() {
    void this.dialogs.open(productAreasPopup, {
      cartProduct: this.cartProduct(),
      address: this.context().address,
    });
  }

  protected remove() {
    void this.lineActions.confirmRemove(this.cartProduct().cart_id);
  }

  protected changeQuantity(direction: 'increase' | 'decrease') {
    void this.lineActions.step(this.cartProduct().cart_id, direction);
  }
}
