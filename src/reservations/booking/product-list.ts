import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { Product } from '../../core/records/product';
import type { CatalogContext } from '../../products/catalog-context';
import { LazyList, LazyPlaceholderDirective } from '../../ui/lazy-list';
import { ReservationProductItemComponent } from './product-item';

/** Services of one category. */
@Component({
  selector: 'app-reservation-product-list-products',
  imports: [ReservationProductItemComponent, LazyPlaceholderDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (listPart of listParts; track listPart) {
      @for (service of list[listPart](); track service.product_id) {
        <app-reservation-product-item
          [product]="service"
          [context]="context()"
          [isInCart]="service.product_id === bookedServiceId()"
          [busy]="!!bookedServiceId()"
          (chosen)="chosen.emit(service)"
        />
      }
      @if (listPart === 'start' && list.remaining()) {
        <div [appLazyPlaceholder]="list"></div>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-3);
    }

    div {
      height: calc(var(--left) * 100px);
    }
  `,
})
export class CategoryServicesComponent {
  readonly products = input.required<Product[]>();
  readonly context = input.required<CatalogContext>();
  readonly bookedServiceId = input<string>();
  readonly chosen = output<Product>();

  protected readonly list = new LazyList(this.products);
  protected readonly listParts = ['start', 'end'] as const;
}
