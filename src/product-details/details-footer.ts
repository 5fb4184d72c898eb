import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { BundleOptions, ProductOption, SelectedProduct } from '../core/records/product';
import { injectState } from '../core/store/state';
import { isAvailableFor, isOrderable } from '../products/availability/availability';
import { isSoldByWeight } from '../products/cart-lines/cart-lines';
import { IconComponent } from '../ui/icon';
import { QuantityComponent } from '../ui/quantity';
import { PointsWordPipe } from '../ui/texts/points-word';
import { ProductComposer } from './product-composer';
import { buttonPrice } from './product-notes';

/** Footer of the product details with quantity, price and the button that adds the product to the cart. */
@Component({
  selector: 'app-details-footer',
  imports: [IonButton, IconComponent, QuantityComponent, PointsWordPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './details-footer.html',
  styleUrl: './details-footer.scss',
})
export class DetailsFooterComponent {
  readonly product = input.required<SelectedProduct>();
  /** True if the details edit a cart line. */
  readonly isInCart = input(false);

  /** Rules that a bundle sets for the product; `undefined` if the product isn't part of a bundle. */
  readonly bundleOptions = input<BundleOptions>();
  /** Share of the options already shown, from 0 to 1; `undefined` if all are shown at once. */
  readonly progress = input<number>();
  /** True while products of the bundle are loading. */
  readonly isLoading = input(false);

  readonly next = output();
  readonly stepped = output<'decrease' | 'increase'>();
  readonly added = output();
  /** Emits when the customer taps the name of an option that needs attention. */
  readonly optionRequested = output<ProductOption>();
  readonly areasRequested = output();

  protected readonly composer = inject(ProductComposer);
  private readonly state = injectState();

  protected readonly isAvailable = computed(
    () => isOrderable(this.product()) && isAvailableFor(this.product(), this.composer.orderType()),
  );
  protected readonly isBlocked = computed(
    () => !this.isAvailable() || this.isLoading() || !!this.product().notValidDeliveryArea,
  );
  /** False if the product or its bundle sets a fixed quantity, or if the product is unavailable. */
  protected readonly showsQuantity = computed(() => {
    const bundleOptions = this.bundleOptions();
    const isFixed = bundleOptions ? !bundleOptions.enable_bundle_product_quantity : this.product().disable_qty;
    return !isFixed && (this.isAvailable() || this.progress() !== undefined);
  });
  protected readonly isQuantityLocked = computed(
    () => !this.isAvailable() || !!this.product().gift || !!this.bundleOptions()?.lock_bundle_product_quantity,
  );
  /** Options with too few or too many choices, each shown as a button that leads to the option. */
  protected readonly problems = computed(() =>
    [
      { text: 'product-details.still-missing', options: this.composer.incompleteOptions() },
      { text: 'product-details.too-many', options: this.composer.overfilledOptions() },
    ].filter(({ options }) => options.length),
  );
  protected readonly unit = computed(() => (isSoldByWeight(this.product()) ? this.product().quantity_step_kind : ''));
  protected readonly price = computed(() => {
    const { productTotal: total, gift } = this.product();
    const decimals = this.state.currentStore()?.decimalPlacesPrices;
    return buttonPrice({ total, gift, decimals, fee: this.composer.fee() });
  });
}
