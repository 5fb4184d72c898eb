import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  linkedSignal,
  signal,
} from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { once } from 'es-toolkit';
import { LocalStorage } from '../../core/data/local-storage';
import { settings } from '../../core/settings';
import { injectState } from '../../core/store/state';
import { OneSignalService } from '../../customer/one-signal';
import { CustomerRecord } from '../../customer/record/customer-record';
import { openInAppPage } from '../../platform/browser';
import { injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { InvalidDirective, showInvalid } from '../../ui/invalid';
import { setPopupLabel } from '../../ui/popup-shell';
import { SpinnerLabelDirective } from '../../ui/spinner-label';
import { defaultPointsAlert } from '../points/points-alert';

/** Form in which contest participants enter their name and accept the terms. */
@Component({
  selector: 'app-account-info-for-contest-modal',
  imports: [IconComponent, InvalidDirective, IonCheckbox, IonInput, SpinnerLabelDirective, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './account-info.html',
  styleUrl: './account-info.scss',
  host: { class: 'ion-content-scroll-host' },
})
export class AccountInfoForContestModalComponent {
  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly record = inject(CustomerRecord);
  private readonly localStorage = inject(LocalStorage);
  private readonly pushService = inject(OneSignalService);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  protected readonly fields = [
    { name: 'firstName' as const, autocomplete: 'given-name' as const },
    { name: 'lastName' as const, autocomplete: 'family-name' as const },
  ];
  /** Resets when another customer signs in. Other changes of the customer's record don't overwrite typed text. */
  protected readonly values = linkedSignal({
    source: this.state.select(({ auth }) => auth.user?.customer_id),
    computation: () => {
      const { firstName = '', lastName = '', alertExpirationPoints } = this.state.now(({ auth }) => auth.user) ?? {};
      return { firstName, lastName, push: !!alertExpirationPoints?.push };
    },
  });
  protected readonly areTermsAccepted = signal(!!this.localStorage.read('currentDrawAcceptedTerms'));
  protected readonly saving = signal(false);
  protected readonly termsUrl = settings().contestTermsUrl;
  protected readonly openLink = openInAppPage;

  /** Asks for permission to send push notifications, but only once: when the customer confirms or closes the form. */
  private readonly requestPushPermission = once(() => void this.pushService.askPermission());

  constructor() {
    setPopupLabel('loyaltySystem.entrant.title');
    inject(DestroyRef).onDestroy(this.requestPushPermission);
  }

  protected change(field: 'firstName' | 'lastName' | 'push', value: string | boolean) {
    this.values.update(values => ({ ...values, [field]: value }));
  }

  protected async confirm() {
    const { firstName, lastName, push } = this.values();
    if (this.saving()) return;
    if (!firstName.trim() || !lastName.trim() || !this.areTermsAccepted()) return showInvalid(this.host);
    this.localStorage.write('currentDrawAcceptedTerms', Date.now());
    this.requestPushPermission();
    this.saving.set(true);
    const isSaved = await this.record.save(({ alertExpirationPoints }) => ({
      firstName,
      lastName,
      alertExpirationPoints: { ...defaultPointsAlert, ...alertExpirationPoints, push },
    }));
    this.saving.set(false);
    // After a failure the form stays open, so that the customer can try again.
    if (isSaved) this.popup.close();
  }
}
