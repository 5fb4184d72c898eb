import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { TranslatePipe } from '@ngx-translate/core';
import { upperFirst } from 'es-toolkit';

export interface Option<T> {
  value: T;
  /** Translation key or plain text. */
  name: string;
  disabled?: boolean;
}

/** Field that opens a list to choose from; its placeholder is red while nothing is chosen. */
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
  /** Capitalizes the label, since some labels are in lower case in the dictionaries. */
  protected readonly capitalize = upperFirst;

  readonly label = input.required<string>();
  readonly options = input.required<Option<T>[]>();
  readonly value = model<T | null>(null);
}
