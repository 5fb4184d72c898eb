import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { tablePicture } from '../../core/pictures';
import type { ReservationTable } from '../../core/records/reservation';
import type { Store } from '../../core/records/store';
import { StoreDatePipe } from '../../loyalty/store-date';
import { IconComponent } from '../../ui/icon';
import { PictureComponent } from '../../ui/picture';
import { EuroPipe } from '../../ui/texts/euro';
import { roundedEnd } from './slots';

/** Card of a table. Once a time is chosen, it shows whether the table is free then. */
@Component({
  selector: 'app-reservation-table',
  imports: [EuroPipe, IconComponent, IonButton, PictureComponent, StoreDatePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'article' },
  templateUrl: './table.html',
  styleUrl: './table.scss',
})
export class ReservationTableComponent {
  readonly table = input.required<ReservationTable>();
  readonly name = input.required<string>();
  /** Store whose time zone is used. */
  readonly store = input<Store>();
  readonly isTimeChosen = input(false);

  readonly selected = output();
  readonly infoPressed = output();
  readonly peoplePressed = output<string>();

  protected readonly roundedEnd = roundedEnd;
  protected readonly picture = computed(() => tablePicture(this.table()));
  protected readonly prepayment = computed(
    () => this.table().availablePeriod?.prepay_amount ?? this.table().prepay_amount ?? 0,
  );
  protected readonly peopleRange = computed(() => {
    const { seats, max_seats } = this.table();
    return max_seats && max_seats !== seats ? `${seats} - ${max_seats}` : `${seats}`;
  });
}
