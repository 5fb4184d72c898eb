import { ChangeDetectionStrategy, Component, computed, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { uniqBy } from 'es-toolkit';
import { selectRecommended } from '../../checkout/price/recommendations';
import type { Category } from '../../core/records/catalog';
import type { Product } from '../../core/records/product';
import { selectIsPriceLoading, selectWindowWidth } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { cartIndex } from '../../products/cart-lines/cart-lines';
import { injectCatalogContext } from '../../products/catalog-context';
import { gridColumns } from '../../products/columns';
import { ProductTileComponent } from '../../products/product-tile';
import { injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';
import { textFor } from '../../ui/texts/text-for';
import { recommendedSections, selectAudience } from './recommended-sections';

/** Recommended products for the order, by category. */
@Component({
  selector: 'app-recommended-products-popup',
  imports: [IconComponent, IonButton, PopupShellComponent, ProductTileComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.--columns]': 'columns()' },
  template: `
    <app-popup-shell [title]="title()" [closable]="false">
      <h2 slot="title">{{ title() | translate }}</h2>
      <button
        slot="title"
        type="button"
        class="icon-button"
        [attr.aria-label]="'ui.close' | translate"
        (click)="popup.close()"
      >
        <app-icon src="assets/icons/close.svg" />
      </button>
      @for (category of sections(); track category.category_id) {
        @if (sections().length > 1) {
          <h3>{{ titleOf(category) || category.name }}</h3>
        }
        <div>
          @for (product of category.products; track product.product_id) {
            <app-product-tile
              look="recommended"
              [product]="product"
              [context]="context()"
              [narrow]="isNarrow()"
              [line]="cartIndex().firstLineByProduct.get(product.product_id)"
              [units]="cartIndex().units.get(product.product_id)"
            />
          }
        </div>
      }
      <ion-button slot="footer" [disabled]="isPriceLoading()" (click)="popup.close()">
        @if (isPriceLoading()) {
          <ion-spinner />
        } @else {
          {{ 'popups.recommended-products-popup.' + (hasAddedProduct() ? 'continue' : 'no-thanks') | translate }}
        }
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    h2 {
      flex: 1;
      font-size: var(--type-m);
    }

    h3 {
      margin-block: var(--space-4) var(--space-2);
    }

    div {
      display: grid;
      grid-template-columns: repeat(var(--columns), minmax(0, 1fr));
      gap: var(--space-3);
      padding-block: var(--space-2);
    }
  `,
})
export class RecommendedProductsPopupComponent {
  readonly catalog = input.required<Category[]>();

  readonly popup = injectPopup();
  private readonly state = injectState();
  protected readonly context = injectCatalogContext();

  private readonly audience = this.state.select(selectAudience);
  private readonly recommendedProducts = this.state.select(selectRecommended);
  /** The recommended products. A product stays in the list after the customer has added it to the cart. */
  private readonly shownProducts = linkedSignal<Product[], Product[]>({
    source: this.recommendedProducts,
    computation: (products, previous) =>
      uniqBy([...(previous?.value ?? []), ...products], ({ product_id }) => product_id),
  });
  protected readonly sections = computed(() =>
    recommendedSections(this.catalog(), this.shownProducts(), this.audience()),
  );

  private readonly lines = this.state.select(({ cart }) => cart.products);
  protected readonly cartIndex = computed(() => cartIndex(this.lines()));
  protected readonly hasAddedProduct = computed(() =>
    this.shownProducts().some(({ product_id }) => this.cartIndex().units.has(product_id)),
  );
  protected readonly isPriceLoading = this.state.select(selectIsPriceLoading);

  private readonly width = this.state.select(selectWindowWidth);
  protected readonly isNarrow = computed(() => (this.width() ?? 0) < 850);
  protected readonly columns = computed(() => gridColumns('recommended', this.width() ?? 0));

  /** Title of the popup. If all products belong to one category, the category's name replaces the usual title. */
  protected readonly title = computed(() => {
    const [category, ...others] = this.sections();
    return (category && !others.length && this.titleOf(category)) || 'popups.recommended-products-popup.title';
  });

  protected titleOf({ recommendedProductsCategoryTitle }: Category): string {
    return textFor(recommendedProductsCategoryTitle?.translations, this.state.language());
  }
}
