import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { Product } from '../core/records/product';
import type { CartIndex } from '../products/cart-lines/cart-lines';
import type { CatalogContext } from '../products/catalog-context';
import { ProductRowComponent } from '../products/row/product-row';
import { PartlyDrawn, UndrawnDirective } from '../ui/draw-near';

/** The products of one category, one below the other. */
@Component({
  selector: 'app-category-products',
  imports: [ProductRowComponent, RouterLink, TranslatePipe, UndrawnDirective],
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
        @if (units().has(product.product_id)) {
          <a routerLink="/cart" replaceUrl>{{ 'pages.cart' | translate }}</a>
        }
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

    /* Who has put a product into the cart by key is one step from the cart. */
    a {
      visibility: hidden;
      position: absolute;
      right: var(--space-3);
      z-index: 1;
      translate: 0 -50%;
      padding: var(--space-3) var(--space-4);
      border-radius: var(--buttonsBorderRadius);
      background: var(--accent);
      color: var(--accent-contrast);
      font-weight: 700;
      text-decoration: none;
      /* It has to be there still when the focus comes over from the product. */
      transition: visibility 0s 0.2s;
    }

    app-product-items:focus-within + a,
    a:focus {
      visibility: visible;
      transition: none;
    }

    a:not(:focus-visible) {
      opacity: 0;
      pointer-events: none;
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
