import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CategoryScrollDirective } from '../../catalog/category-scroll';
import { injectCategorySwipe } from '../../catalog/category-swipe';
import { CatalogNav } from '../../catalog/nav';
import { NextCategoriesComponent } from '../../catalog/next-categories';
import { SectionEndComponent } from '../../catalog/section-end';
import { type Section, sectionOf } from '../../catalog/sections';
import type { Product } from '../../core/records/product';
import { injectState } from '../../core/store/state';
import { isOrderable } from '../../products/availability/availability';
import { QuickAdd } from '../../products/cart-lines/quick-add';
import { injectCatalogContext } from '../../products/catalog-context';
import { ProductOpener } from '../../products/product-opener';
import { injectDialogs } from '../../ui/dialogs';
import { LazyRenderer } from '../../ui/lazy-list';
import { CategoryServicesComponent } from './product-list';

/** List of a store's services. Tapping a service without options adds it to the cart. */
@Component({
  selector: 'app-reservation-products-list',
  imports: [NextCategoriesComponent, CategoryServicesComponent, SectionEndComponent, TranslatePipe],
  providers: [LazyRenderer],
  hostDirectives: [CategoryScrollDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { id: 'scrollDiv' },
  template: `
    <ng-content />
    <h2>{{ 'reservation-app.storeServices' | translate }}</h2>
    @for (section of sections(); track section.category.category_id) {
      <section [id]="'category_' + section.category.category_id" [attr.aria-label]="section.category.name">
        <app-reservation-product-list-products
          [products]="servicesOf(section)"
          [context]="context()"
          [bookedServiceId]="bookedServiceId()"
          (chosen)="choose($event)"
        />
        <app-section-end [section]="section" />
      </section>
    }
    <app-next-categories narrow />
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      flex: 1;
      min-height: 0;
      padding: var(--space-4) max(var(--space-3), (100% - 500px) / 2);
      overflow: hidden auto;
      overscroll-behavior-y: contain;
    }

    h2 {
      padding-bottom: var(--space-4);
      font-size: var(--type-l);
      text-align: center;
    }

    section {
      padding-bottom: var(--space-4);
    }

    app-next-categories {
      padding-inline: 0;
    }
  `,
})
export class ServiceListComponent {
  private readonly state = injectState();
  private readonly nav = inject(CatalogNav);
  private readonly dialogs = injectDialogs();
  private readonly quickAdd = inject(QuickAdd);
  private readonly productOpener = inject(ProductOpener);
  /** Prevents a double tap from adding a service twice before the loading indicator covers the page. */
  private isAdding = false;

  protected readonly context = injectCatalogContext();
  protected readonly bookedServiceId = this.state.select(({ cart }) => cart.products?.[0]?.product_id);
  protected readonly sections = computed(() =>
    this.nav.visibleCategories().map(category => sectionOf(category, this.context())),
  );

  constructor() {
    injectCategorySwipe(() => true);
  }

  /** Returns the services of a category. Categories with subcategories or cards show none in booking apps. */
  protected servicesOf({ design, productGroups }: Section): Product[] {
    return (design === 'rows' && productGroups.find(({ id }) => id === 'all')?.products) || [];
  }

  protected async choose(service: Product) {
    if (this.isAdding) return;
    if ((service.num_of_options ?? 0) !== 1) return void this.productOpener.open(service);
    if (!isOrderable(service)) return;
    this.isAdding = true;
    const hideSpinner = this.dialogs.showSpinner();
    await this.quickAdd.add(service).finally(() => {
      hideSpinner();
      this.isAdding = false;
    });
  }
}
