import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CartCustomOptionsComponent } from './custom-options';

/** Frames the extras of an order, as long as there are any to choose or to pay for. */
@Component({
  selector: 'app-extra-choices',
  imports: [CartCustomOptionsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h3>{{ 'cart.cart-components.extra-choices.extra-choices' | translate }}</h3>
    <app-cart-custom-options />
  `,
  styles: `
    h3 {
      margin-bottom: var(--space-2);
    }

    :host:not(:has(app-cart-custom-options > *)) {
      display: none;
    }
  `,
})
export class ExtraChoicesComponent {}
