import { ChangeDetectionStrategy, Component, DestroyRef, OnInit, inject, input } from '@angular/core';
import { filter } from 'rxjs';
import type { PaymentGatewayId } from '../../core/records/payment';
import * as orders from '../../core/store/orders';
import type { AppState } from '../../core/store/root';
import type { ActionClass } from '../../core/store/slice';
import { injectState } from '../../core/store/state';
import { injectPopup } from '../../ui/dialogs';
import { FramedPageComponent } from '../../ui/framed-page';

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
  imports: [FramedPageComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `<app-framed-page name="popups.send-order-and-pay-popup.title" [address]="address()" />`,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class PaymentFrameComponent implements OnInit {
  readonly gateway_id = input.required<PaymentGatewayId>();
  readonly address = input.required<string>();

  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly owner = inject(DestroyRef);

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
