import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { isSquareInLists, productPicture } from '../core/pictures';
import type { OptionChoice, Product, ProductOption } from '../core/records/product';
import { isOrderable } from '../products/availability/availability';
import { preorderQuestion } from '../products/availability/preorder';
import { injectLineContext } from '../products/cart-lines/line-context';
import { isOutsideDeliveryArea, notesOf, problemsOf, totalOf } from '../products/cart-lines/line-notes';
import { injectCatalogContext } from '../products/catalog-context';
import { displayedQuantity, isCountedPart, stepPart } from '../products/options/counted-parts';
import { composeProduct } from '../products/options/option-rules';
import { OptionSummaryComponent } from '../products/options/option-summary';
import { summaryOf } from '../products/options/summary';
import type { ProductContext } from '../products/prepare-product';
import { injectDialogs } from '../ui/dialogs';
import { FormerPriceComponent } from '../ui/former-price';
import { IconComponent } from '../ui/icon';
import { PictureComponent } from '../ui/picture';
import { QuantityComponent } from '../ui/quantity';
import { EuroPipe } from '../ui/texts/euro';
import { PointsWordPipe } from '../ui/texts/points-word';
import { BundleParts } from './bundle-parts';
import { productAreasPopup } from './popups';
import { ProductComposer } from './product-composer';

/** Shows the product chosen for an option of a bundle. */
@Component({
  selector: 'app-bundle-product-item',
  imports: [
    EuroPipe,
    FormerPriceComponent,
    IconComponent,
    OptionSummaryComponent,
    PictureComponent,
    PointsWordPipe,
    QuantityComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.square]': 'isSquare()' },
  templateUrl: './bundle-product-item.html',
  styleUrl: './bundle-product-item.scss',
})
export class BundleProductItemComponent {
  readonly option = input.required<ProductOption>();
  readonly choice = input.required<OptionChoice>();
  readonly bundledPart = input.required<Product>();

  protected readonly parts = inject(BundleParts);
  protected readonly keyPrefix = 'product-details.bundle-option.bundle-product-item';
  private readonly composer = inject(ProductComposer);
  private readonly dialogs = injectDialogs();
  private readonly catalogContext = injectCatalogContext();

  /** Passes 1 as the order's points, because `notesOf()` only checks whether the order earns any. */
  protected readonly lineContext = injectLineContext(() => 1);

  protected readonly picture = computed(() => productPicture(this.bundledPart().image, '4x3', this.catalogContext()));
  protected readonly isSquare = computed(() => isSquareInLists(this.bundledPart()));
  /** True if only the quantity can be chosen. */
  protected readonly isCounted = computed(() => isCountedPart(this.option()));
  protected readonly count = computed(() => displayedQuantity(this.option(), this.bundledPart()));
  protected readonly isOrderable = computed(() => isOrderable(this.bundledPart()));
  protected readonly amount = computed(() => {
    const { quantity = 1, disable_qty } = this.bundledPart();
    const showsQuantity =
      this.choice().bundle_options?.enable_bundle_product_quantity && !disable_qty && !this.isCounted();
    return showsQuantity ? `${quantity} x ` : '';
  });
  /** Price of the part. At quantity 0, this is the price that the part would have after a tap on plus. */
  protected readonly total = computed(() => {
    const [part, choice, product] = [this.bundledPart(), this.choice(), this.composer.product()];
    if (part.quantity || !product) return totalOf(part, true);
    const context: ProductContext = { ...this.composer.context(), bundleSlot: { product, choice } };
    return totalOf(composeProduct(stepPart(this.option(), part, 'increase'), context), true);
  });
  protected readonly notes = computed(() => notesOf({ ...this.bundledPart(), cart_id: '' }, this.lineContext()));
  protected readonly problems = computed(() => {
    const part = this.bundledPart();
    if (part.quantity === 0 && this.isOrderable()) return [];
    if (this.isCounted() && !this.isOrderable()) return [this.composer.translate('product-details.unavailable')];
    // `lineContext` only knows the products in the cart.
    const preorderOnlyProducts = { [part.product_id]: !!preorderQuestion(part, this.composer.context()) };
    return problemsOf({ ...part, cart_id: '' }, { ...this.lineContext(), preorderOnlyProducts });
  });
  protected readonly isOutsideDeliveryArea = computed(() =>
    isOutsideDeliveryArea(this.bundledPart(), this.lineContext()),
  );
  protected readonly points = computed(() => {
    const { group, store } = this.lineContext();
    return (group?.pointsSystem && store?.overridePromoItemsForPointsSystem && Number(this.bundledPart().points)) || 0;
  });

  /**
   * True if the selected choices are listed. Otherwise, a button opens the list, which then stays open. If the part is
   * sold in packs, the list is always open, because it contains the size of the packs.
   */
  protected readonly showsSummary = linkedSignal<boolean, boolean>({
    source: () =>
      !!this.lineContext().group?.cartChoicesAlwaysOpen ||
      !!this.choice().bundle_options?.bundleProductQuantityMultiplierFromChoices,
    computation: (open, before) => open || !!before?.value,
  });
  protected readonly hasSummary = computed(
    () => summaryOf(this.bundledPart(), this.lineContext().orderType, this.lineContext().translate).length > 0,
  );

  protected showAreas() {
    void this.dialogs.open(productAreasPopup, {
      cartProduct: this.bundledPart(),
      address: this.lineContext().address,
    });
  }
}
