import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CartCustomOptionsComponent } from './custom-options';

/** Section for the extras of an order; hidden while it is empty. */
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
