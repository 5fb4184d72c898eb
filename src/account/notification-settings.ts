import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, linkedSignal } from '@angular/core';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { debounce, isEmptyObject, mapValues } from 'es-toolkit';
import type { Customer } from '../core/records/customer';
import { injectState } from '../core/store/state';
import { OneSignalService } from '../customer/one-signal';
import { CustomerRecord } from '../customer/record/customer-record';
import { defaultPointsAlert, noAlert } from '../loyalty/points/points-alert';
import { SegmentComponent } from '../ui/segment';

type Topic = 'alertOrder' | 'alertReview' | 'alertPromotion' | 'alertExpirationPoints';
type CustomerSettings = Partial<Record<Topic | 'loyalty_app_settings', Record<string, boolean>>>;

const topics: { value: Topic; label: string }[] = [
  { value: 'alertOrder', label: 'account-settings.orders' },
  { value: 'alertReview', label: 'account-settings.reviews' },
  { value: 'alertPromotion', label: 'account-settings.promotions' },
  { value: 'alertExpirationPoints', label: 'account-settings.points' },
];

/** Settings that apply until the customer changes them. */
const defaults: Required<CustomerSettings> = {
  alertOrder: noAlert,
  alertReview: noAlert,
  alertPromotion: noAlert,
  alertExpirationPoints: defaultPointsAlert,
  loyalty_app_settings: { showLastName: false, showImage: false },
};

const savedSettings = (customer: Customer | null, section: keyof CustomerSettings) => ({
  ...defaults[section],
  ...customer?.[section],
});

/**
 * Settings for notifications, and for what others see of the customer in the hall of fame. Saves changes automatically.
 */
@Component({
  selector: 'app-notification-settings',
  imports: [IonToggle, SegmentComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h2>{{ 'account-settings.notifications' | translate }}</h2>
    <app-segment [options]="topicOptions()" [value]="topic()" (choose)="topic.set($event)" />
    @for (channel of channels; track channel.name) {
      <ion-toggle
        justify="space-between"
        [checked]="settings()[topic()][channel.name]"
        (ionChange)="change(topic(), channel.name, $event.detail.checked)"
      >
        {{ channel.text | translate }}
      </ion-toggle>
    }
    @if (state.group()?.active_loyalty_app) {
      <h2>{{ 'account-settings.hall-of-fame-settings' | translate }}</h2>
      @for (setting of hallOfFameSettings; track setting.field) {
        <ion-toggle
          justify="space-between"
          [checked]="settings().loyalty_app_settings[setting.field]"
          (ionChange)="change('loyalty_app_settings', setting.field, $event.detail.checked)"
        >
          {{ setting.label | translate }}
        </ion-toggle>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
    }

    h2 {
      margin-bottom: var(--space-3);
      font-size: var(--type-m);
    }

    ion-toggle + h2 {
      margin-top: var(--space-4);
    }

    app-segment {
      margin-bottom: var(--space-2);
    }

    ion-toggle {
      height: max(48px, 3rem);
    }
  `,
})
export class NotificationSettingsComponent {
  protected readonly state = injectState();
  private readonly record = inject(CustomerRecord);
  private readonly push = inject(OneSignalService);

  protected readonly channels = ['push', 'sms', 'email', 'viber'].map(name => ({
    name,
    text: `account-settings.by-${name}`,
  }));
  protected readonly hallOfFameSettings = [
    { field: 'showLastName', label: 'account-settings.hof-show-last-name' },
    { field: 'showImage', label: 'account-settings.hof-show-image' },
  ];
  protected readonly topicOptions = computed(() => {
    const { pointsSystem, only_loyalty_app } = this.state.group() ?? {};
    const hiddenTopics = [
      !pointsSystem && 'alertExpirationPoints',
      ...(only_loyalty_app ? ['alertOrder', 'alertReview'] : []),
    ];
    return topics.filter(({ value }) => !hiddenTopics.includes(value));
  });

  protected readonly topic = linkedSignal(() => this.topicOptions()[0].value);

  /** Changes that are not saved yet; cleared when another customer signs in. */
  private readonly changes = linkedSignal<string | undefined, CustomerSettings>({
    source: this.state.select(({ auth }) => auth.user?.customer_id),
    computation: () => ({}),
  });
  protected readonly settings = computed(() => {
    const settingsOf = (section: keyof CustomerSettings): Record<string, boolean> => ({
      ...savedSettings(this.state.user(), section),
      ...this.changes()[section],
    });
    return {
      alertOrder: settingsOf('alertOrder'),
      alertReview: settingsOf('alertReview'),
      alertPromotion: settingsOf('alertPromotion'),
      alertExpirationPoints: settingsOf('alertExpirationPoints'),
      loyalty_app_settings: settingsOf('loyalty_app_settings'),
    };
  });
  private readonly saveSoon = debounce(() => this.save(), 800);

  constructor() {
    inject(DestroyRef).onDestroy(() => void this.save());
  }

  protected change(section: keyof CustomerSettings, field: string, enabled: boolean) {
    this.changes.update(changes => ({ ...changes, [section]: { ...changes[section], [field]: enabled } }));
    this.saveSoon();
    // Push messages also need the permission of the phone or browser.
    if (field === 'push' && enabled) void this.push.askPermission();
  }

  private async save() {
    this.saveSoon.cancel();
    const changes = this.changes();
    if (isEmptyObject(changes)) return;
    const saved = await this.record.save(customer =>
      mapValues(changes, (settings, section) => ({ ...savedSettings(customer, section), ...settings })),
    );
    // Keeps changes that were made while saving.
    if (saved) this.changes.update(current => (current === changes ? {} : current));
  }
}
