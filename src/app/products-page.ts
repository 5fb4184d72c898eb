import { ChangeDetectionStrategy, Component, effect, inject, signal, untracked } from '@angular/core';
import { omit } from 'es-toolkit';
import { DataStorageService } from '../core/data/data-storage';
import type { Category } from '../core/records/catalog';
import { CatalogSetAllCategories, SetCatalogUnfiltered } from '../core/store/catalog';
import { injectState } from '../core/store/state';
import { PageComponent } from '../frame/page';
import { DeliveryMethodAddressComponent } from '../ordering/delivery-method/delivery-method-address';
import { ProductOpener } from '../products/product-opener';

// TODO(land): the catalog and the cart
@Component({
  selector: 'app-products',
  imports: [DeliveryMethodAddressComponent, PageComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page [title]="store()?.store_name ?? 'pages.catalog'">
      <app-delivery-method-address />
      <ul aria-label="cart">
        @for (line of lines(); track line.cart_id) {
          <li>
            <button type="button" (click)="opener.open(line)">
              {{ line.quantity }} {{ line.name }} {{ line.productTotal }}
            </button>
          </li>
        }
      </ul>
      <ul aria-label="catalog">
        @for (category of categories(); track category.category_id) {
          @for (product of category.products; track product.product_id) {
            <li>
              <button type="button" (click)="opener.open(product)">{{ product.name }}</button>
            </li>
          }
        }
      </ul>
    </app-page>
  `,
})
export class ProductsPage {
  protected readonly opener = inject(ProductOpener);
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  protected readonly store = this.state.currentStore;
  protected readonly lines = this.state.select(({ cart }) => cart.products);
  protected readonly categories = signal<Category[]>([]);

  constructor() {
    effect(() => {
      const store = this.state.currentStore();
      const language = this.state.language();
      if (store && language) untracked(() => void this.load(store.store_id, language));
    });
  }

  private async load(store_id: string, language: string) {
    const { catalog = [] } = await this.data.getCatalog(store_id, language);
    this.state.dispatch(
      new CatalogSetAllCategories(catalog),
      new SetCatalogUnfiltered(catalog.map(category => omit(category, ['products']))),
    );
    this.categories.set(catalog);
  }
}
