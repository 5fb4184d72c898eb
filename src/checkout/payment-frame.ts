import { ChangeDetectionStrategy, Component, DestroyRef, OnInit, computed, inject, input } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import type { PaymentGatewayId } from '../core/records/payment';
import * as orders from '../core/store/orders';
import type { AppState } from '../core/store/root';
import type { ActionClass } from '../core/store/slice';
import { injectState } from '../core/store/state';
import { safeUrl } from '../platform/browser';
import { injectPopup } from '../ui/dialogs';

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
  imports: [IonIcon, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button type="button" class="icon-button" [attr.aria-label]="'ui.close' | translate" (click)="popup.close()">
      <ion-icon src="assets/icons/close.svg" aria-hidden="true" />
    </button>
    <iframe
      sandbox="allow-same-origin allow-scripts allow-popups allow-forms"
      [title]="'popups.send-order-and-pay-popup.title' | translate"
      [src]="page()"
    ></iframe>
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
    }

    button {
      align-self: end;
    }

    iframe {
      height: calc(var(--popup-height) - 44px);
      border: 0;
    }
  `,
})
export class PaymentFrameComponent implements OnInit {
  readonly gateway_id = input.required<PaymentGatewayId>();
  readonly address = input.required<string>();

  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly owner = inject(DestroyRef);
  private readonly sanitizer = inject(DomSanitizer);
  protected readonly page = computed(() =>
    this.sanitizer.bypassSecurityTrustResourceUrl(safeUrl(this.address()) ?? 'about:blank'),
  );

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
