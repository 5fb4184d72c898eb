import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { BillingInfoResponse, PaymentGatewayId } from '../../core/records/payment';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { gatewayInfo } from './gateways';

/** Popup that shows the card holder's address in the bank's format. The customer confirms or corrects it. */
@Component({
  selector: 'app-billing-info-verify',
  imports: [IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="popups.billing-info.verification">
      <dl>
        @for (row of rows(); track row.label) {
          <div>
            <dt>{{ 'popups.billing-info.' + row.label | translate }}</dt>
            <dd>{{ row.value }}</dd>
          </div>
        }
      </dl>
      <ion-button slot="footer" color="danger" fill="outline" (click)="popup.close('fix')">
        {{ 'popups.billing-info.fix' | translate }}
      </ion-button>
      <ion-button slot="footer" (click)="popup.close('continue')">
        {{ 'popups.billing-info.continue' | translate }}
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    dl {
      display: grid;
      gap: var(--space-3);
      margin: 0;
    }

    dt {
      color: var(--text-soft);
      font-size: var(--type-xs);
    }

    dd {
      margin: 0;
      font-weight: 600;
    }
  `,
})
export class BillingInfoVerifyComponent {
  readonly gateway_id = input.required<PaymentGatewayId>();
  readonly verification = input.required<BillingInfoResponse>();

  readonly popup = injectPopup<'fix' | 'continue'>();

  protected readonly rows = computed(() => {
    const { billingInfo = {}, mobile } = this.verification();
    const { CardHolderName, address, postal_code, city, state, countryCode } = billingInfo;
    const holderName = gatewayInfo(this.gateway_id()).wantsHolderName ? CardHolderName : undefined;
    return Object.entries({ 'card-holder-name': holderName, address, postal_code, city, state, countryCode, mobile })
      .filter(([, value]) => value)
      .map(([label, value]) => ({ label, value }));
  });
}
