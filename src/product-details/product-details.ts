import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { injectPopup } from '../ui/dialogs';
import { PopupShellComponent } from '../ui/popup-shell';

/** Stands in until products can be composed. */
@Component({
  selector: 'app-product-details',
  imports: [PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `<app-popup-shell [title]="product_id()" />`,
})
export class ProductDetailsComponent {
  readonly popup = injectPopup();
  readonly product_id = input.required<string>();
  /** The cart line to change; without it the product becomes a new one. */
  readonly cart_id = input<string | null>();
}
