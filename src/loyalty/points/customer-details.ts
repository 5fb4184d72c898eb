import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { pick } from 'es-toolkit';
import type { Customer } from '../../core/records/customer';
import { injectState } from '../../core/store/state';
import { CustomerRecord } from '../../realtime/customer-record';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { InvalidDirective } from '../../ui/invalid';
import { PopupShellComponent } from '../../ui/popup-shell';
import { wantedDetails as names } from './promo-opener';

const fields = [
  { name: 'firstName', label: 'name', type: 'text', autocomplete: 'given-name' },
  { name: 'lastName', label: 'last-name', type: 'text', autocomplete: 'family-name' },
  { name: 'email', label: 'email', type: 'email', autocomplete: 'email' },
] as const;

/** Asks for the customer's name and e-mail, or for one of them. */
@Component({
  selector: 'app-submit-user-data-modal',
  imports: [InvalidDirective, IonButton, IonInput, IonSpinner, PopupShellComponent, TranslatePipe],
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
            [labelPlacement]="checked() ? 'stacked' : 'floating'"
            [type]="field.type"
            [autocomplete]="field.autocomplete"
            [label]="'account-settings.' + field.label | translate"
            [disabled]="saving()"
            [appInvalid]="checked() && !values()[field.name]"
            [value]="values()[field.name]"
            (ionInput)="type(field.name, $event.detail.value ?? '')"
            (keydown.enter)="save()"
          />
        }
      </div>
      <ion-button slot="footer" [disabled]="saving()" (click)="save()">
        @if (saving()) {
          <ion-spinner [attr.aria-label]="'loading-please-wait' | translate" />
        } @else {
          {{ button() | translate }}
        }
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    :host {
      display: contents;
    }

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
  readonly wanted = input<readonly (typeof names)[number][]>(names);
  readonly title = input('popups.submit-user-data-modal.title');
  readonly note = input('');
  readonly button = input('save');

  readonly popup = injectPopup<'success'>();
  private readonly state = injectState();
  private readonly record = inject(CustomerRecord);
  private readonly dialogs = injectDialogs();

  protected readonly fields = computed(() => fields.filter(({ name }) => this.wanted().includes(name)));
  /** Stands over what the server knows, whatever else changes there meanwhile. */
  private readonly typed = signal<Partial<Customer>>({});
  protected readonly values = computed(() => ({
    ...pick(this.state.user() ?? ({} as Customer), [...this.wanted()]),
    ...this.typed(),
  }));
  protected readonly checked = signal(false);
  protected readonly saving = signal(false);

  protected type(name: (typeof names)[number], value: string) {
    this.typed.update(typed => ({ ...typed, [name]: value }));
  }

  protected async save() {
    if (this.saving()) return;
    const values = this.values();
    this.checked.set(this.wanted().some(name => !values[name]));
    if (this.checked())
      return void this.dialogs.toast('cart.cart-components.customer-info.please-fill-all-the-required-fields');
    this.saving.set(true);
    const saved = await this.record.save(() => values);
    this.saving.set(false);
    if (saved) this.popup.close('success');
  }
}
