import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { Category } from '../core/records/catalog';
import type { Product } from '../core/records/product';
import { selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { injectCatalogContext } from '../products/catalog-context';
import { ProductRowComponent } from '../products/row/product-row';
import { injectPopup } from '../ui/dialogs';
import { PopupShellComponent } from '../ui/popup-shell';

/** What a category has besides, but not now. */
@Component({
  selector: 'app-unavailable-products-modal',
  imports: [PopupShellComponent, ProductRowComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="catalog.unavailable-products-modal.title">
      <p>{{ category().name }}</p>
      @for (product of products(); track product.product_id) {
        <app-product-items [product]="product" [context]="context()" [narrow]="narrow()" />
      }
    </app-popup-shell>
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }

    p {
      color: var(--text-soft);
    }

    /* Their words stand below the heading's, as in the catalog. */
    app-product-items {
      margin-inline: calc(-1 * var(--space-3));
    }
  `,
})
export class UnavailableProductsModalComponent {
  readonly category = input.required<Category>();
  readonly products = input.required<Product[]>();

  readonly popup = injectPopup();
  protected readonly context = injectCatalogContext();
  private readonly width = injectState().select(selectWindowWidth);
  protected readonly narrow = computed(() => (this.width() ?? 0) <= 500);
}
