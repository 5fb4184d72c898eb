import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { CheckoutPass } from '../checkout/checkout-pass';
import { settings } from '../core/settings';
import { selectCartTotal } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { openOutside } from '../platform/browser';
import { injectDialogs } from '../ui/dialogs';
import { CartMessagesComponent } from './cart-messages';
import { CartPricesComponent } from './cart-prices';
import { LineListComponent } from './line-list';
import { showMessageAlerts } from './message-alerts';
import { MinimumOrderComponent } from './minimum-order';
import { storePage } from './popups';
import { IconComponent } from '../ui/icon';

/** What is ordered and what it costs, with the way to order it. */
@Component({
  selector: 'app-cart-list',
  imports: [
    CartMessagesComponent,
    CartPricesComponent,
    IonButton,
    IconComponent,
    IonSpinner,
    LineListComponent,
    MinimumOrderComponent,
    RouterLink,
    TranslatePipe,
  ],
  providers: [CheckoutPass],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './cart-list.html',
  styleUrl: './cart-list.scss',
})
export class CartListComponent {
  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  protected readonly checkout = inject(CheckoutPass);
  protected readonly empty = this.state.select(({ cart }) => !cart.products?.length);
  protected readonly total = this.state.select(selectCartTotal);

  constructor() {
    showMessageAlerts();
  }

  protected showAllergensModal() {
    const { store_id, staticPagesAllergensActive } = this.state.currentStore() ?? {};
    if (staticPagesAllergensActive) void this.dialogs.open(storePage);
    else openOutside(`${settings().staticDataBaseUrl}/${this.state.group()?.group}/${store_id}/allergens.pdf`);
  }
}
