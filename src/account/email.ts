import { ChangeDetectionStrategy, Component, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../ui/icon';
import { Spinner } from '../ui/spinner';
import { injectEmailForm } from './email-form';

/** Form for the customer's e-mail address, with a button to save it. */
@Component({
  selector: 'app-account-email',
  imports: [IconComponent, IonButton, IonInput, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <ion-input
      fill="outline"
      labelPlacement="stacked"
      type="email"
      autocomplete="email"
      required
      [disabled]="form.saving()"
      [label]="'account-settings.email' | translate"
      [value]="form.values().email ?? ''"
      (ionInput)="form.type('email', $event.detail.value ?? '')"
      (keydown.enter)="form.save()"
    />
    <ion-button
      [color]="form.changed() ? 'danger' : 'primary'"
      [disabled]="form.saving()"
      [attr.aria-label]="'orderCustomerNotificationsModal.save' | translate"
      (click)="form.save()"
    >
      @if (form.saving()) {
        <ion-spinner slot="icon-only" />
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
  private readonly emailInput = viewChild.required(IonInput);
  protected readonly form = injectEmailForm(this.emailInput);
}
