import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../core/store/state';
import { PageComponent } from '../frame/page';
import { Session } from '../realtime/session';
import { InvoiceDataComponent } from './invoice-data';

/** What the customer keeps with us. */
// TODO(land): names, picture, notifications, deleting the account
@Component({
  selector: 'app-account-settings',
  imports: [InvoiceDataComponent, IonButton, PageComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page title="account-settings.account" screen="accountSettings">
      @if (state.user() && invoices()) {
        <app-invoice-data />
      }
      <ion-button expand="block" fill="outline" (click)="session.askSignOut()">
        {{ 'popups.logout-alert-popup.exit' | translate }}
      </ion-button>
    </app-page>
  `,
  styles: `
    app-page {
      --page-width: var(--acountSettingsPageMaxWidth);
    }

    app-invoice-data {
      margin-bottom: var(--space-4);
      padding: var(--space-2) var(--space-4);
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);
    }
  `,
})
export class AccountSettingsPage {
  protected readonly state = injectState();
  protected readonly session = inject(Session);
  private readonly stores = this.state.select(({ stores }) => stores.stores);
  protected readonly invoices = computed(() => this.stores()?.some(store => store.customerInvoice));
}
