import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { TranslatePipe } from '@ngx-translate/core';
import { upperFirst } from 'es-toolkit';

export interface Option<T> {
  value: T;
  /** A key of the dictionaries or a finished text. */
  name: string;
  disabled?: boolean;
}

/** One of a few: opens a list and keeps the customer's choice. It stands out while nothing is chosen. */
@Component({
  selector: 'app-select',
  imports: [IonSelect, IonSelectOption, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <ion-select
      fill="outline"
      labelPlacement="stacked"
      interface="alert"
      [class.missing]="!value()"
      [label]="capitalize(label() | translate)"
      [placeholder]="'please-select' | translate"
      [okText]="'select' | translate"
      [cancelText]="'cancel' | translate"
      [interfaceOptions]="{ header: label() | translate }"
      [value]="value()"
      (ionChange)="value.set($event.detail.value)"
    >
      @for (option of options(); track option.value) {
        <ion-select-option [value]="option.value" [disabled]="option.disabled">
          {{ option.name | translate }}
        </ion-select-option>
      }
    </ion-select>
  `,
  styles: `
    :host {
      display: block;
    }

    .missing {
      --placeholder-color: var(--ion-color-danger);
    }
  `,
})
export class SelectComponent<T> {
  /** The dictionaries write "select" small. */
  protected readonly capitalize = upperFirst;

  readonly label = input.required<string>();
  readonly options = input.required<Option<T>[]>();
  readonly value = model<T | null>(null);
}
