import { ChangeDetectionStrategy, Component, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { format, set } from 'date-fns';
import { injectState } from '../../core/store/state';
import { dateLocale } from '../../ui/dates/dates';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { type Bounds, spansDays } from './time-bounds';

/** Formats a date for `ion-datetime`, which uses times without a time zone. */
const toInputValue = (moment: Date) => format(moment, "yyyy-MM-dd'T'HH:mm");

/** Popup to choose a time in steps of 15 minutes. */
@Component({
  selector: 'app-time-wheel',
  imports: [IonButton, IonDatetime, PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="reservations.select-hour">
      <ion-datetime
        preferWheel
        size="cover"
        hourCycle="h23"
        minuteValues="0,15,30,45"
        [presentation]="spansDays(bounds()) ? 'date-time' : 'time'"
        [locale]="dateLocale(language())"
        [min]="toInputValue(bounds().min)"
        [max]="toInputValue(bounds().max)"
        [value]="selected()"
        (ionChange)="selected.set($any($event.detail.value))"
      />
      <ion-button slot="footer" (click)="confirm()">OK</ion-button>
    </app-popup-shell>
  `,
  styles: `
    ion-datetime {
      --background: transparent;
      /* Replaces Ionic's fade, which uses the background colour of pages: popups have another one in dark mode. */
      --wheel-fade-background-rgb: none;
      mask: linear-gradient(transparent, black 35% 65%, transparent);
    }

    ion-datetime::part(active) {
      color: var(--accent-text);
      font-weight: 700;
    }

    /* Marks the focused wheel by a background, because the mask would hide the edges of an outline. */
    ion-datetime::part(wheel):focus-within {
      background: color-mix(in srgb, var(--accent-text) 18%, transparent);
    }
  `,
})
export class TimeWheelComponent {
  readonly value = input.required<Date>();
  readonly bounds = input.required<Bounds>();

  readonly popup = injectPopup<Date>();
  protected readonly language = injectState().language;
  protected readonly selected = linkedSignal(() => toInputValue(this.value()));
  protected readonly dateLocale = dateLocale;
  protected readonly toInputValue = toInputValue;
  protected readonly spansDays = spansDays;

  protected confirm() {
    const [year, month, date, hours, minutes] = this.selected().split(/\D/).map(Number);
    this.popup.close(set(this.value(), { year, month: month - 1, date, hours, minutes }));
  }
}
