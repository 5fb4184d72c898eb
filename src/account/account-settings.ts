import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../core/store/state';
import { injectCustomersOnly } from '../frame/customers-only';
import { injectDarkMode } from '../frame/dark-mode';
import { PageComponent } from '../frame/page';
import { CustomerRecord } from '../realtime/customer-record';
import { ListWaitComponent } from '../realtime/list-wait';
import { Session } from '../realtime/session';
import { type AutosaveField, AutosaveFieldsComponent } from '../ui/autosave-fields';
import { injectAutosaveForm } from '../ui/autosave-form';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { Spinner } from '../ui/spinner';
import { injectDeleteAccount } from './delete-account';
import { AccountEmailComponent } from './email';
import { InvoiceDataComponent } from './invoice-data';
import { NotificationSettingsComponent } from './notification-settings';
import { ProfilePictureComponent } from './profile-picture';

type Name = 'firstName' | 'lastName';

/** What the customer keeps with us. */
@Component({
  selector: 'app-account-settings',
  imports: [
    AccountEmailComponent,
    AutosaveFieldsComponent,
    IconComponent,
    InvoiceDataComponent,
    IonButton,
    IonToggle,
    ListWaitComponent,
    NotificationSettingsComponent,
    PageComponent,
    ProfilePictureComponent,
    Spinner,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './account-settings.html',
  styleUrl: './account-settings.scss',
})
export class AccountSettingsPage {
  protected readonly state = injectState();
  protected readonly session = inject(Session);
  protected readonly darkMode = injectDarkMode();
  private readonly dialogs = injectDialogs();
  private readonly record = inject(CustomerRecord);

  protected readonly names: AutosaveField<Name>[] = [
    { name: 'firstName', label: 'account-settings.name', autocomplete: 'given-name', required: true },
    { name: 'lastName', label: 'account-settings.last-name', autocomplete: 'family-name', required: true },
  ];
  protected readonly form = injectAutosaveForm<Name>({
    id: () => this.state.user()?.customer_id,
    stored: this.state.user,
    required: () => ['firstName', 'lastName'],
    save: fields => this.record.save(() => fields),
  });

  private readonly stores = this.state.select(({ stores }) => stores.stores);
  protected readonly invoices = computed(() => this.stores()?.some(store => store.customerInvoice));
  protected readonly deletion = injectDeleteAccount();

  constructor() {
    injectCustomersOnly();
  }

  protected explainMobile() {
    void this.dialogs.toast('account-settings.this-mobile-number-cannot-be-changed', { color: 'primary' });
  }
}
