import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { selectAllCategories } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { cartIndex } from '../products/cart-lines/cart-lines';
import { injectCatalogContext } from '../products/catalog-context';
import type { Columns } from '../products/columns';
import { CategoryProductsComponent } from './category-products';
import { favouritesIn, searchFavourites } from './favourite-products';
import type { Design } from './sections';

/** Minimum number of favourites for a search field. */
const searchThreshold = 10;

/** The customer's favourite products of the current store. */
@Component({
  selector: 'app-favourites-list',
  imports: [CategoryProductsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class]': 'design()' },
  template: `
    @if (allFavourites().length) {
      <h2>{{ 'catalog.favorite-products' | translate }}</h2>
      <ng-content />
    }
    @if (foundFavourites().length) {
      <app-category-products
        [products]="foundFavourites()"
        [context]="context()"
        [cartIndex]="cartIndex()"
        [design]="design()"
        [columns]="columns()[design()]"
      />
    } @else if (hasSearchField()) {
      <p role="status">{{ 'catalog.no-favorite-products-found' | translate }}</p>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    h2 {
      padding: var(--space-3) var(--space-3) var(--space-2);
      color: var(--accent-text);
      font-size: var(--type-l);
    }

    p {
      padding: var(--space-8) var(--space-4);
      font-weight: 600;
      text-align: center;
    }
  `,
})
export class FavouritesListComponent {
  readonly columns = input.required<Record<Design, Columns>>();
  /** True if the projected content is a search field. A message then appears if no favourite matches. */
  readonly hasSearchField = input(false, { transform: booleanAttribute });

  private readonly state = injectState();
  private readonly favourites = this.state.select(state => state.favoriteProducts.favoriteProducts ?? []);
  private readonly categories = this.state.select(selectAllCategories);
  private readonly lines = this.state.select(({ cart }) => cart.products);

  protected readonly context = injectCatalogContext();
  protected readonly cartIndex = computed(() => cartIndex(this.lines()));
  protected readonly design = this.state.select(({ catalog }): Design =>
    catalog.allCategoriesMarketCardsDesign ? 'market' : 'rows',
  );
  protected readonly allFavourites = computed(() => favouritesIn(this.categories() ?? [], this.favourites()));
  readonly needsSearch = computed(() => this.allFavourites().length >= searchThreshold);
  /** Text to search for. Emptied when a favourite is added or removed. */
  readonly searchTerm = linkedSignal({ source: this.favourites, computation: () => '' });
  protected readonly foundFavourites = computed(() => searchFavourites(this.allFavourites(), this.searchTerm()));
}
