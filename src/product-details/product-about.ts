import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { OptionChoice, SelectedProduct } from '../core/records/product';
import { injectState } from '../core/store/state';
import { injectCatalogContext } from '../products/catalog-context';
import { BadgeListComponent } from '../products/row/badge-list';
import { productBadges } from '../products/row/badges';
import { IconComponent } from '../ui/icon';
import { MarkupPipe } from '../ui/texts/markup';
import { ProductComposer } from './product-composer';
import { productNotes } from './product-notes';

/** Shows badges, description, promotions and notes of a product. */
@Component({
  selector: 'app-product-about',
  imports: [BadgeListComponent, IconComponent, MarkupPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './product-about.html',
  styleUrl: './product-about.scss',
})
export class ProductAboutComponent {
  readonly product = input.required<SelectedProduct>();
  /** Choice that stands for the product in its bundle; `undefined` if the product isn't part of a bundle. */
  readonly parentChoice = input<OptionChoice>();

  /** Emits when the customer wants to see the areas that the product is delivered to. */
  readonly areasRequested = output();

  protected readonly context = injectCatalogContext();
  private readonly composer = inject(ProductComposer);
  private readonly delivery = injectState().select(state => state.deliveryMethodAddress);

  protected readonly badges = computed(() =>
    productBadges(this.product(), this.context(), { parentChoice: this.parentChoice() }),
  );
  /**
   * True if the button for the product's delivery areas is shown. Once an address is chosen, the button isn't needed:
   * the app can tell whether the product is delivered there.
   */
  protected readonly showsAreasButton = computed(
    () =>
      !!this.product().validProductDeliveryAreas?.length &&
      !this.delivery().selectedAddress &&
      this.context().orderType === null,
  );
  protected readonly notes = computed(() =>
    productNotes(this.product(), { ...this.context(), fee: this.composer.fee() }),
  );
}
