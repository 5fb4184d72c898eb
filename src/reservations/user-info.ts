import { ChangeDetectionStrategy, Component, viewChild } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { injectDeleteAccount } from '../account/delete-account';
import { injectEmailForm } from '../account/email-form';
import { injectState } from '../core/store/state';
import { IconComponent } from '../ui/icon';
import { PopupShellComponent } from '../ui/popup-shell';
import { Spinner } from '../ui/spinner';
import { GroupLogoComponent } from './group-logo';

const nameFields = [
  { name: 'firstName', label: 'reservation-app.name', autocomplete: 'given-name' },
  { name: 'lastName', label: 'reservation-app.lastname', autocomplete: 'family-name' },
] as const;

/** The customer's profile: name, e-mail and a button to delete the account. */
@Component({
  selector: 'app-user-info',
  imports: [GroupLogoComponent, IconComponent, IonInput, PopupShellComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell back title="reservation-app.profile">
      <h2 slot="title">{{ 'reservation-app.profile' | translate }}</h2>
      <button
        slot="title"
        type="button"
        class="icon-button"
        [class.changed]="form.changed()"
        [disabled]="form.saving()"
        [attr.aria-label]="'save' | translate"
        (click)="form.save()"
      >
        @if (form.saving()) {
          <ion-spinner />
        } @else {
          <app-icon src="assets/icons/save.svg" />
        }
      </button>

      <div class="column">
        <app-group-logo />
        @if (user(); as user) {
          @for (field of nameFields; track field.name) {
            <ion-input
              fill="outline"
              labelPlacement="stacked"
              [autocomplete]="field.autocomplete"
              [label]="field.label | translate"
              [placeholder]="'reservation-app.writeHere' | translate"
              [value]="form.values()[field.name]"
              (ionInput)="form.type(field.name, $event.detail.value ?? '')"
            />
          }
          <ion-input
            #email
            fill="outline"
            labelPlacement="stacked"
            label="Email"
            type="email"
            autocomplete="email"
            required
            [placeholder]="'reservation-app.writeHere' | translate"
            [value]="form.values().email"
            (ionInput)="form.type('email', $event.detail.value ?? '')"
          />
          <ion-input
            class="mobile"
            fill="outline"
            labelPlacement="stacked"
            readonly
            [label]="'reservation-app.confirmedMobile' | translate"
            [value]="user.mobile"
          />
        }
        <button type="button" class="delete" [disabled]="deletion.isRequesting()" (click)="deletion.request()">
          {{ 'reservation-app.deleteAccount' | translate }}
        </button>
      </div>
    </app-popup-shell>
  `,
  styles: `
    h2 {
      flex: 1;
      font-size: var(--type-m);
    }

    .changed {
      color: var(--ion-color-danger);
    }

    .column {
      display: grid;
      gap: var(--space-4);
      max-width: 500px;
      margin: auto;
    }

    ion-input.md.mobile {
      --border-color: var(--ion-color-success);
    }

    .delete {
      min-height: 48px;
      border: 0;
      background: none;
      color: var(--ion-color-danger);
      font-weight: 700;
      cursor: pointer;
    }
  `,
})
export class UserInfoComponent {
  protected readonly user = injectState().user;
  protected readonly nameFields = nameFields;
  private readonly email = viewChild<IonInput>('email');
  protected readonly form = injectEmailForm(this.email);
  protected readonly deletion = injectDeleteAccount();
}
