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

/** How many, for how much, and into the cart; always in sight and within reach of a thumb. */
@Component({
  selector: 'app-details-footer',
  imports: [IonButton, IconComponent, QuantityComponent, PointsWordPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './details-footer.html',
  styleUrl: './details-footer.scss',
})
export class DetailsFooterComponent {
  readonly product = input.required<SelectedProduct>();
  /** It stands in the cart already. */
  readonly isInCart = input(false);

  /** Of the place in a bundle that the product takes. */
  readonly bundleOptions = input<BundleOptions>();
  /** How far the customer has come, where options are asked for one after the other. */
  readonly progress = input<number>();
  /** Something that belongs to the product is still on its way. */
  readonly isLoading = input(false);

  readonly next = output();
  readonly stepped = output<'decrease' | 'increase'>();
  readonly added = output();
  /** The customer asks for an option that is still missing. */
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
  /** How many is for the customer to say; in a bundle only where it allows that. */
  protected readonly showsQuantity = computed(() => {
    const bundleOptions = this.bundleOptions();
    const isShown = this.isAvailable() || this.progress() !== undefined;
    return isShown && !(bundleOptions ? !bundleOptions.enable_bundle_product_quantity : this.product().disable_qty);
  });
  protected readonly isQuantityLocked = computed(
    () => !this.isAvailable() || !!this.product().gift || !!this.bundleOptions()?.lock_bundle_product_quantity,
  );
  /** What keeps the product out of the cart, with a way to each. */
  protected readonly problems = computed(() =>
    [
      { text: 'product-details.still-missing', options: this.composer.missing() },
      { text: 'product-details.too-many', options: this.composer.excessive() },
    ].filter(({ options }) => options.length),
  );
  protected readonly unit = computed(() => (isSoldByWeight(this.product()) ? this.product().quantity_step_kind : ''));
  protected readonly price = computed(() => {
    const { productTotal: total, gift } = this.product();
    const decimals = this.state.currentStore()?.decimalPlacesPrices;
    return buttonPrice({ total, gift, decimals, fee: this.composer.fee() });
  });
}
