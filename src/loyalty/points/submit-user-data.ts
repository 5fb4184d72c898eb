import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { injectRecordForm } from '../../customer/record/record-form';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { InvalidDirective } from '../../ui/invalid';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';
import { requiredDetails } from './promo-opener';

const fields = [
  { name: 'firstName', label: 'name', type: 'text', autocomplete: 'given-name' },
  { name: 'lastName', label: 'last-name', type: 'text', autocomplete: 'family-name' },
  { name: 'email', label: 'email', type: 'email', autocomplete: 'email' },
] as const;

/** Asks for the customer's name and e-mail, or only for the `requiredFields`. */
@Component({
  selector: 'app-submit-user-data-modal',
  imports: [InvalidDirective, IonButton, IonInput, PopupShellComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="title()">
      @if (note(); as text) {
        <p>{{ text | translate }}</p>
      }
      <div>
        @for (field of fields(); track field.name) {
          <ion-input
            fill="outline"
            [labelPlacement]="showsErrors() ? 'stacked' : 'floating'"
            [type]="field.type"
            [autocomplete]="field.autocomplete"
            [label]="'account-settings.' + field.label | translate"
            [disabled]="form.saving()"
            [appInvalid]="showsErrors() && !form.values()[field.name]"
            [value]="form.values()[field.name]"
            (ionInput)="form.type(field.name, $event.detail.value ?? '')"
            (keydown.enter)="save()"
          />
        }
      </div>
      <ion-button slot="footer" [disabled]="form.saving()" (click)="save()">
        @if (form.saving()) {
          <ion-spinner />
        } @else {
          {{ buttonLabel() | translate }}
        }
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    p {
      margin-bottom: var(--space-2);
      text-align: center;
    }

    div {
      display: grid;
      gap: var(--space-3);
      padding-top: var(--space-2);
    }
  `,
})
export class SubmitUserDataModalComponent {
  readonly requiredFields = input<readonly (typeof requiredDetails)[number][]>(requiredDetails);
  readonly title = input('popups.submit-user-data-modal.title');
  readonly note = input('');
  readonly buttonLabel = input('save');

  readonly popup = injectPopup<'success'>();
  private readonly dialogs = injectDialogs();

  protected readonly fields = computed(() => fields.filter(({ name }) => this.requiredFields().includes(name)));
  protected readonly form = injectRecordForm('details');
  protected readonly showsErrors = signal(false);

  protected async save() {
    const values = this.form.values();
    this.showsErrors.set(this.requiredFields().some(name => !values[name]));
    if (this.showsErrors())
      return void this.dialogs.toast('cart.cart-components.customer-info.please-fill-all-the-required-fields');
    if (await this.form.save()) this.popup.close('success');
  }
}
