import { ChangeDetectionStrategy, Component, ElementRef, inject, viewChild } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, skip } from 'rxjs';
import { CheckoutPass } from '../checkout/sending/checkout-pass';
import { settings } from '../core/settings';
import { selectCartTotal } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { openOutside } from '../platform/browser';
import { injectDialogs } from '../ui/dialogs';
import { EmptyComponent } from '../ui/empty';
import { FocusedDirective, injectPressed } from '../ui/focused';
import { IconComponent } from '../ui/icon';
import { OverPageDirective } from '../ui/over-page';
import { Spinner } from '../ui/spinner';
import { CartMessagesComponent } from './cart-messages';
import { LineListComponent } from './lines/line-list';
import { showMessageAlerts } from './message-alerts';
import { storePage } from './popups';
import { CartPricesComponent } from './price/cart-prices';
import { MinimumOrderComponent } from './price/minimum-order';

/** What is ordered and what it costs, with the way to order it. */
@Component({
  selector: 'app-cart-list',
  imports: [
    CartMessagesComponent,
    CartPricesComponent,
    EmptyComponent,
    FocusedDirective,
    IconComponent,
    IonButton,
    LineListComponent,
    MinimumOrderComponent,
    OverPageDirective,
    RouterLink,
    Spinner,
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
  /** A customer who had to sign in, or to answer something, presses again. */
  protected readonly pressed = injectPressed('.checkout ion-button');
  protected readonly empty = this.state.select(({ cart }) => !cart.products?.length);
  protected readonly total = this.state.select(selectCartTotal);

  private readonly router = inject(Router);
  private readonly order = viewChild.required<ElementRef<HTMLElement>>('order');

  constructor() {
    showMessageAlerts();
    // Another store leaves nothing in the cart: who has chosen it further up is led to its menu.
    this.state
      .watch(({ cart }) => !cart.products?.length)
      .pipe(skip(1), filter(Boolean))
      .subscribe(() => this.showEmptyCart());
  }

  /** What was open gives the focus back first, to where it came from. */
  private async showEmptyCart() {
    await this.dialogs.whenClear();
    if (this.empty()) this.order().nativeElement.scrollIntoView({ block: 'center' });
  }

  protected showMenu() {
    void this.router.navigateByUrl('/catalog', { replaceUrl: true });
  }

  protected showAllergens() {
    const { store_id, staticPagesAllergensActive } = this.state.currentStore() ?? {};
    if (staticPagesAllergensActive) void this.dialogs.open(storePage);
    else openOutside(`${settings().staticDataBaseUrl}/${this.state.group()?.group}/${store_id}/allergens.pdf`);
  }
}
