import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Frames the extras of an order, as long as there are any to choose or to pay for. */
@Component({
  selector: 'app-extra-choices',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h3>{{ 'cart.cart-components.extra-choices.extra-choices' | translate }}</h3>
    <!-- TODO(land): two app-cart-custom-options, which check the order also while they show nothing -->
  `,
  styles: `
    :host:not(:has(app-cart-custom-options > *)) {
      display: none;
    }
  `,
})
export class ExtraChoicesComponent {}
