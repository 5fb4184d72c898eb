import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { FinalPrice } from '../checkout/price/final-price';
import { CheckoutFlow } from '../checkout/sending/checkout-flow';
import { settings } from '../core/settings';
import { selectCartTotal } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { openExternalUrl } from '../platform/browser';
import { AutofocusDirective, injectWasPressed } from '../ui/autofocus';
import { injectDialogs } from '../ui/dialogs';
import { FloatingDirective } from '../ui/floating';
import { IconComponent } from '../ui/icon';
import { Spinner } from '../ui/spinner';
import { CartMessagesComponent } from './cart-messages';
import { LineListComponent } from './lines/line-list';
import { showMessageAlerts } from './message-alerts';
import { storePagePopup } from './popups';
import { CartPricesComponent } from './price/cart-prices';
import { MinimumOrderComponent } from './price/minimum-order';

/** Products and prices of the order, and the checkout button. */
@Component({
  selector: 'app-cart-list',
  imports: [
    CartMessagesComponent,
    CartPricesComponent,
    AutofocusDirective,
    IconComponent,
    IonButton,
    LineListComponent,
    MinimumOrderComponent,
    FloatingDirective,
    RouterLink,
    Spinner,
    TranslatePipe,
  ],
  providers: [CheckoutFlow],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './cart-list.html',
  styleUrl: './cart-list.scss',
})
export class CartListComponent {
  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  protected readonly checkout = inject(CheckoutFlow);
  /**
   * True after a click on the checkout button. The button then gets the focus back after a login or a popup, so that
   * the customer can press it again. The selector includes the bar, because the bar receives the clicks while the
   * button is disabled.
   */
  protected readonly wasPressed = injectWasPressed('.checkout, .checkout ion-button');
  protected readonly isEmpty = this.state.select(({ cart }) => !cart.products?.length);
  protected readonly total = this.state.select(selectCartTotal);
  protected readonly isPricePending = inject(FinalPrice).pending;

  constructor() {
    showMessageAlerts();
  }

  protected showAllergens() {
    const { store_id, staticPagesAllergensActive } = this.state.currentStore() ?? {};
    if (staticPagesAllergensActive) void this.dialogs.open(storePagePopup);
    else openExternalUrl(`${settings().staticDataBaseUrl}/${this.state.group()?.group}/${store_id}/allergens.pdf`);
  }
}
