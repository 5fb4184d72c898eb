import { ChangeDetectionStrategy, Component, DestroyRef, OnInit, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { LocalStorage } from '../core/data/local-storage';
import type { AlertChannels } from '../core/records/customer';
import { injectState } from '../core/store/state';
import { OneSignalService } from '../customer/one-signal';
import { CustomerRecord } from '../customer/record/customer-record';
import { injectPopup } from '../ui/dialogs';
import { PopupShellComponent } from '../ui/popup-shell';
import { Spinner } from '../ui/spinner';

const subjects = {
  alertOrder: {
    askedKey: 'askedForOrdersNotificationPermissions',
    title: 'orderCustomerNotificationsModal.title',
    question: 'orderCustomerNotificationsModal.select-notifications-for-future-orders',
  },
  alertReview: {
    askedKey: 'askedForReviewsNotificationPermissions',
    title: 'customerPreferencesModal.review_sent_successfully',
    question: 'customerPreferencesModal.notification-for-store-answer-selection',
  },
} as const;

/** Popup to choose notifications about orders, or about replies to reviews. Opens once per device for each topic. */
@Component({
  selector: 'app-order-customer-notifications-modal',
  imports: [IonButton, PopupShellComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="subject().title">
      <fieldset>
        <legend>{{ subject().question | translate }}</legend>
        @for (option of channelOptions(); track option.channel) {
          <label>
            <input
              type="checkbox"
              [checked]="!!channels()[option.channel]"
              [disabled]="option.isMissing"
              (change)="toggle(option.channel)"
            />
            <span>
              {{ option.label | translate }}
              @if (option.isMissing && !channels()[option.channel]) {
                <small class="missing">{{ 'orderCustomerNotificationsModal.no_email_saved' | translate }}</small>
              } @else if (channels()[option.channel]) {
                <small>{{ option.address }}</small>
              }
            </span>
          </label>
        }
      </fieldset>
      <p>{{ 'orderCustomerNotificationsModal.you-can-always-change-settings-from-account-settings' | translate }}</p>
      <ion-button slot="footer" [disabled]="isSaving()" (click)="save()">
        @if (isSaving()) {
          <ion-spinner />
        } @else {
          {{ 'orderCustomerNotificationsModal.save' | translate }}
        }
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    fieldset {
      min-width: 0;
      margin: 0;
      padding: 0;
      border: 0;
    }

    legend {
      padding: 0 0 var(--space-2);
      font-weight: 600;
    }

    label {
      display: flex;
      gap: var(--space-3);
      align-items: center;
      min-height: 48px;
      cursor: pointer;
    }

    small {
      display: block;
      color: var(--accent-text);
      font-size: var(--type-xs);
    }

    .missing {
      color: var(--ion-color-danger);
    }

    p {
      margin-top: var(--space-3);
      color: var(--text-soft);
      font-size: var(--type-xs);
    }
  `,
})
export class CustomerPreferencesModalComponent implements OnInit {
  readonly popup = injectPopup();
  readonly subjectKey = input.required<keyof typeof subjects>();

  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  private readonly customerRecord = inject(CustomerRecord);
  protected readonly channels = signal<AlertChannels>({});
  protected readonly isSaving = signal(false);
  protected readonly subject = computed(() => subjects[this.subjectKey()]);
  protected readonly channelOptions = computed(() => {
    const { email, mobile } = this.state.user() ?? {};
    return [
      { channel: 'email', label: 'account-settings.by-email', address: email, isMissing: !email },
      { channel: 'push', label: 'account-settings.by-push', address: '', isMissing: false },
      { channel: 'sms', label: 'account-settings.by-sms', address: mobile, isMissing: false },
    ] as const;
  });

  constructor() {
    const oneSignal = inject(OneSignalService);
    // Push messages also need the permission of the phone or browser, which is requested after the popup has closed.
    inject(DestroyRef).onDestroy(() => this.channels().push && void oneSignal.askPermission());
  }

  ngOnInit() {
    this.localStorage.write(this.subject().askedKey, true);
    this.channels.set(this.state.user()?.[this.subjectKey()] ?? {});
  }

  protected toggle(channel: keyof AlertChannels) {
    this.channels.update(channels => ({ ...channels, [channel]: !channels[channel] }));
  }

  protected async save() {
    const subject = this.subjectKey();
    this.isSaving.set(true);
    const isSaved = await this.customerRecord.save(customer => ({
      [subject]: { ...customer[subject], ...this.channels() },
    }));
    this.isSaving.set(false);
    if (isSaved) this.popup.close();
  }
}
