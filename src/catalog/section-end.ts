import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectDialogs } from '../ui/dialogs';
import { unavailableProductsPopup } from './popups';
import type { Section } from './sections';

/** End of a category: the reason why it has no products, and a button for unavailable ones. */
@Component({
  selector: 'app-section-end',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (section().notice; as notice) {
      <p>{{ notice | translate }}</p>
    }
    @if (section().unavailableProducts.length; as count) {
      <button type="button" (click)="showUnavailable()">
        {{ section().productGroups.length ? '+' : '' }}{{ count }} {{ 'unavailable-products' | translate }}
      </button>
    }
  `,
  styles: `
    p {
      padding: var(--space-4);
      color: var(--ion-color-danger);
      text-align: center;
    }

    button {
      display: block;
      min-height: 44px;
      margin: 0 auto;
      padding: 0 var(--space-4);
      border: 0;
      background: none;
      color: var(--accent-text);
      font-weight: 600;
      cursor: pointer;
    }
  `,
})
export class SectionEndComponent {
  readonly section = input.required<Section>();
  private readonly dialogs = injectDialogs();

  protected showUnavailable() {
    const { category, design = 'rows', unavailableProducts } = this.section();
    void this.dialogs.open(unavailableProductsPopup, { category, design, products: unavailableProducts });
  }
}
