import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';
import type { Product } from '../core/records/product';
import type { CartIndex } from '../products/cart-lines/cart-lines';
import type { CatalogContext } from '../products/catalog-context';
import { ProductRowComponent } from '../products/row/product-row';
import { PartlyDrawn, UndrawnDirective } from '../ui/draw-near';

/** The products of one category, one below the other. */
@Component({
  selector: 'app-browser-product-list-products, app-mobile-product-list-products',
  imports: [ProductRowComponent, UndrawnDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.narrow]': 'narrow()' },
  template: `
    @for (end of ends; track end) {
      @for (product of list[end](); track product.product_id) {
        <app-product-items
          [product]="product"
          [context]="context()"
          [units]="units().get(product.product_id)"
          [narrow]="narrow()"
        />
      }
      @if (end === 'start' && list.left()) {
        <div [appUndrawn]="list"></div>
      }
    }
  `,
  styles: `
    @use '../products/row/picture-size';

    :host {
      @include picture-size.wide;

      display: block;
    }

    :host(.narrow) {
      @include picture-size.narrow;
    }

    /* Soft tiles where the pictures will be. */
    div {
      --row: calc(var(--picture-height) + 28px);
      height: calc(var(--left) * var(--row));
      background: linear-gradient(
          transparent 14px,
          var(--soft) 14px,
          var(--soft) calc(100% - 14px),
          transparent calc(100% - 14px)
        )
        right 12px top / var(--picture-width) var(--row) repeat-y;
    }
  `,
})
export class CategoryProductsComponent {
  readonly products = input.required<Product[]>();
  readonly context = input.required<CatalogContext>();
  readonly units = input.required<CartIndex['units']>();
  readonly narrow = input(false, { transform: booleanAttribute });

  protected readonly list = new PartlyDrawn(this.products);
  protected readonly ends = ['start', 'end'] as const;
}
