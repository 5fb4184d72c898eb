import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { Category } from '../core/records/catalog';
import type { Product } from '../core/records/product';
import { selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { cartIndex } from '../products/cart-lines/cart-lines';
import { injectCatalogContext } from '../products/catalog-context';
import { injectPopup } from '../ui/dialogs';
import { LazyRendererDirective } from '../ui/lazy-list';
import { PopupShellComponent } from '../ui/popup-shell';
import { popupColumns } from './card-columns';
import { CategoryProductsComponent } from './category-products';
import type { Design } from './sections';

/** Popup with the unavailable products of a category. */
@Component({
  selector: 'app-unavailable-products-modal',
  imports: [CategoryProductsComponent, LazyRendererDirective, PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell filled title="catalog.unavailable-products-modal.title">
      <div appLazyRenderer data-scroller>
        <p>{{ category().name }}</p>
        <app-category-products
          [products]="products()"
          [context]="context()"
          [cartIndex]="cartIndex"
          [design]="design()"
          [columns]="columns()"
        />
      </div>
    </app-popup-shell>
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }

    div {
      flex: 1;
      padding: 0 var(--space-1) calc(var(--space-4) + var(--ion-safe-area-bottom, 0px));
      overflow: hidden auto;
      overscroll-behavior-y: contain;
    }

    app-category-products:not(.rows) {
      justify-content: space-around;
    }

    p {
      padding: 0 var(--space-3) var(--space-2);
      color: var(--text-soft);
    }
  `,
})
export class UnavailableProductsModalComponent {
  readonly category = input.required<Category>();
  readonly products = input.required<Product[]>();
  readonly design = input<Design>('rows');

  readonly popup = injectPopup();
  protected readonly context = injectCatalogContext();
  /** Empty, because products in this popup can't be added to the cart. */
  protected readonly cartIndex = cartIndex(null);
  private readonly width = injectState().select(selectWindowWidth);
  protected readonly columns = computed(() => popupColumns(this.design(), this.width() ?? 0));
}
