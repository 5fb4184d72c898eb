import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { selectHasTabBar } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { ListStatusComponent } from '../customer/lists/list-status';
import { injectNameForm } from '../customer/record/name-form';
import { Session } from '../customer/session/session';
import { injectCustomersOnly } from '../frame/customers-only';
import { injectDarkMode } from '../frame/dark-mode';
import { PageComponent } from '../frame/page';
import { AutosaveFieldsComponent } from '../ui/autosave-fields';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { Spinner } from '../ui/spinner';
import { injectDeleteAccount } from './delete-account';
import { AccountEmailComponent } from './email';
import { InvoiceDataComponent } from './invoice-data';
import { NotificationSettingsComponent } from './notification-settings';
import { ProfilePictureComponent } from './profile-picture';

@Component({
  selector: 'app-account-settings',
  imports: [
    AccountEmailComponent,
    AutosaveFieldsComponent,
    IconComponent,
    InvoiceDataComponent,
    IonButton,
    IonToggle,
    ListStatusComponent,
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

  protected readonly form = injectNameForm({
    firstName: 'account-settings.name',
    lastName: 'account-settings.last-name',
  });

  private readonly stores = this.state.select(({ stores }) => stores.stores);
  protected readonly offersInvoices = computed(() => this.stores()?.some(store => store.customerInvoice));
  protected readonly hasTabBar = this.state.select(selectHasTabBar);
  protected readonly deletion = injectDeleteAccount();

  constructor() {
    injectCustomersOnly();
  }

  protected explainMobile() {
    void this.dialogs.toast('account-settings.this-mobile-number-cannot-be-changed', { color: 'primary' });
  }
}
