import { ChangeDetectionStrategy, Component, computed, input, untracked } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { TranslatePipe } from '@ngx-translate/core';
import { upperFirst } from 'es-toolkit';
import { AutofocusDirective } from './autofocus';
import type { AutosaveForm } from './autosave-form';
import { IconComponent } from './icon';
import { InvalidDirective } from './invalid';
import { Spinner } from './spinner';

export interface AutosaveField<K extends string> {
  name: K;
  /** Translation key of the label. */
  label: string;
  type?: 'text' | 'tel' | 'long';
  autocomplete?: string;
  required?: boolean;
}

/** Titled form that saves itself and shows whether it is being saved. */
@Component({
  selector: 'app-autosave-fields',
  imports: [AutofocusDirective, IconComponent, InvalidDirective, IonInput, IonTextarea, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(focusin)': 'form().touch()' },
  template: `
    <h3 tabindex="-1" [appAutofocus]="initialFocus() === 'title'" [class.invalid]="!valid()">
      {{ title() }}
      @switch (form().status()) {
        @case ('saving') {
          <ion-spinner />
        }
        @case ('saved') {
          <app-icon
            style="color: var(--ion-color-success)"
            src="assets/icons/check.svg"
            [label]="'success' | translate"
          />
        }
        @case ('touched') {
          @if (valid()) {
            <app-icon style="color: var(--ion-color-dark)" src="assets/icons/check.svg" />
          }
        }
      }
    </h3>
    @for (field of fields(); track field.name) {
      @let text = form().values()[field.name] ?? '';
      @if (field.type === 'long') {
        <!-- In a form of its own, because Chrome would fill the customer's street into comments on an address. -->
        <form>
          <ion-textarea
            fill="outline"
            labelPlacement="floating"
            rows="2"
            autoGrow
            [label]="capitalize(field.label | translate)"
            [value]="text"
            (ionInput)="form().type(field.name, $event.detail.value ?? '')"
            (ionChange)="form().commit()"
          />
        </form>
      } @else {
        @let label = (field.label | translate) + (field.required ? ' *' : '');
        <ion-input
          fill="outline"
          labelPlacement="floating"
          [class.long]="label.length > 14"
          [appAutofocus]="initialFocus() === field"
          [appInvalid]="field.required && !text"
          [type]="field.type ?? 'text'"
          [autocomplete]="$any(field.autocomplete ?? 'off')"
          [label]="label"
          [attr.aria-required]="field.required"
          [value]="text"
          (ionInput)="form().type(field.name, $event.detail.value ?? '')"
          (ionChange)="form().commit()"
        />
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-3);
      container-type: inline-size;
    }

    ion-input {
      flex: 1 1 max(8rem, 40%);
      width: auto;
    }

    h3,
    form {
      flex: 1 1 100%;
    }

    /* Gives long labels a row of their own if two fields share a narrow form. */
    @container (width < 26.25rem) {
      .long {
        flex-basis: 100%;
      }
    }

    h3 {
      display: flex;
      gap: var(--space-2);
      justify-content: space-between;
    }

    .invalid {
      color: var(--ion-color-danger);
    }

    ion-spinner {
      width: 20px;
      height: 20px;
    }

    app-icon {
      font-size: 20px;
    }
  `,
})
export class AutosaveFieldsComponent<K extends string> {
  /** Capitalizes the label "address comments", which is in lower case in the dictionaries. */
  protected readonly capitalize = upperFirst;

  readonly title = input.required<string>();
  readonly form = input.required<AutosaveForm<K>>();
  readonly fields = input.required<AutosaveField<K>[]>();
  readonly valid = input(true);
  /**
   * Focuses the first empty field once no popup covers the form. If all fields are filled, focuses the title instead,
   * because a focused field would open the phone's keyboard.
   */
  readonly focused = input(false);
  /**
   * Field that gets the focus, or "title". Reads the values `untracked`, because typing would otherwise move the focus
   * to the next empty field.
   */
  protected readonly initialFocus = computed(
    () =>
      this.focused() &&
      untracked(() => this.fields().find(({ name }) => !this.form().values()[name]) ?? ('title' as const)),
  );
}
