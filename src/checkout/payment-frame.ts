import { ChangeDetectionStrategy, Component, DestroyRef, OnInit, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import type { PaymentGatewayId } from '../core/records/payment';
import * as orders from '../core/store/orders';
import type { AppState } from '../core/store/root';
import type { ActionClass } from '../core/store/slice';
import { injectState } from '../core/store/state';
import { injectPopup } from '../ui/dialogs';
import { injectFramedPage } from '../ui/framed-page';
import { nameDialog } from '../ui/popup-shell';
import { IconComponent } from '../ui/icon';

type Flag = [isUp: (orders: AppState['orders']) => boolean, raise: ActionClass<boolean>];

/** A raised flag says that the page is open; it falls when the payment has come in. */
const flags: Partial<Record<PaymentGatewayId, Flag>> = {
  klarna: [({ klarnaPopupOpen }) => klarnaPopupOpen, orders.SetKlarnaPopupOpen],
  paypal: [({ paypalPopupOpen }) => paypalPopupOpen, orders.SetPaypalPopupOpen],
  braintree: [({ braintreePopupOpen }) => braintreePopupOpen, orders.SetBraintreePopupOpen],
  ethniki: [({ ethnikiPopupOpen }) => ethnikiPopupOpen, orders.SetEthnikiPopupOpen],
  nbg_simplify: [({ nbgSimplifyPopupOpen }) => nbgSimplifyPopupOpen, orders.SetNbgSimplifyPopupOpen],
};

/** A payment page within the app. */
@Component({
  selector: 'app-payment-frame',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button type="button" class="icon-button" [attr.aria-label]="'ui.close' | translate" (click)="popup.close()">
      <app-icon src="assets/icons/close.svg" />
    </button>
    <iframe
      sandbox="allow-same-origin allow-scripts allow-popups allow-forms"
      [title]="'popups.send-order-and-pay-popup.title' | translate"
      [src]="page()"
    ></iframe>
  `,
  styleUrl: '../ui/framed-page.scss',
})
export class PaymentFrameComponent implements OnInit {
  readonly gateway_id = input.required<PaymentGatewayId>();
  readonly address = input.required<string>();

  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly owner = inject(DestroyRef);
  protected readonly page = injectFramedPage(this.address);

  constructor() {
    nameDialog('popups.send-order-and-pay-popup.title');
  }

  ngOnInit() {
    const flag = flags[this.gateway_id()];
    if (!flag) return;
    const [isUp, Raise] = flag;
    this.state.dispatch(new Raise(true));
    this.state
      .watch(state => isUp(state.orders))
      .pipe(filter(up => !up))
      .subscribe(() => this.popup.close());
    this.owner.onDestroy(() => this.state.dispatch(new Raise(false)));
  }
}
