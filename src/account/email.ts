import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { emailProblem, findEmail } from '../checkout/find-email';
import { injectState } from '../core/store/state';
import { CustomerRecord } from '../realtime/customer-record';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';

/** The customer's e-mail address, saved when they say so. */
@Component({
  selector: 'app-account-email',
  imports: [IconComponent, IonButton, IonInput, IonSpinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <ion-input
      fill="outline"
      labelPlacement="stacked"
      type="email"
      autocomplete="email"
      required
      [disabled]="saving()"
      [label]="'account-settings.email' | translate"
      [value]="text()"
      (ionInput)="typed.set($event.detail.value ?? '')"
      (keydown.enter)="saveOrEdit()"
    />
    <ion-button
      [color]="typed() === null ? 'primary' : 'danger'"
      [disabled]="saving()"
      [attr.aria-label]="'orderCustomerNotificationsModal.save' | translate"
      (click)="saveOrEdit()"
    >
      @if (saving()) {
        <ion-spinner slot="icon-only" [attr.aria-label]="'loading-please-wait' | translate" />
      } @else {
        <app-icon slot="icon-only" src="assets/icons/check.svg" />
      }
    </ion-button>
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--space-3);
      align-items: center;
    }
  `,
})
export class AccountEmailComponent {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly record = inject(CustomerRecord);
  private readonly field = viewChild.required(IonInput);

  /** Stays until it is saved, whatever else changes in the record; nothing of it is for the next customer. */
  protected readonly typed = linkedSignal<string | undefined, string | null>({
    source: () => this.state.user()?.customer_id,
    computation: () => null,
  });
  protected readonly text = computed(() => this.typed() ?? this.state.user()?.email ?? '');
  protected readonly saving = signal(false);

  protected async saveOrEdit() {
    const text = this.text();
    const problem = emailProblem(text);
    if (problem) {
      void this.dialogs.toast(problem);
      return void this.field().setFocus();
    }
    this.saving.set(true);
    const saved = await this.record.save(() => ({ email: findEmail(text) }));
    this.saving.set(false);
    if (!saved) return;
    this.typed.set(null);
    void this.dialogs.toast('account-settings.saved_data_successfully', { color: 'primary' });
  }
}
