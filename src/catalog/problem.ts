import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { injectState } from '../core/store/state';
import { EmptyComponent } from '../ui/empty';
import { CatalogLoader } from './loader';

/**
 * Replaces a catalog that is empty or failed to load. If the catalog is empty, the content of this element appears
 * below the text.
 */
@Component({
  selector: 'app-catalog-problem',
  imports: [EmptyComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (loader.problem() === 'unreachable') {
      <app-empty
        icon="assets/icons/wifi.svg"
        text="errorMessages.problem_reaching_server"
        button="refresh"
        (pressed)="loader.retry()"
      />
    } @else {
      <app-empty animation="admin-person-animation" [width]="150" [text]="emptyText()"><ng-content /></app-empty>
    }
  `,
  styles: `
    :host {
      margin: auto;
    }
  `,
})
export class CatalogProblemComponent {
  protected readonly loader = inject(CatalogLoader);
  private readonly store = injectState().currentStore;

  protected readonly emptyText = computed(() =>
    this.store()?.vatBasedCustomerProductsActive
      ? 'catalog.catalog-is-empty-for-vat'
      : 'catalog.catalog-is-empty-from-admin',
  );
}
