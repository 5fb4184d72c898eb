import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { ArtistTable } from '../../core/records/reservation';
import { PopupShellComponent } from '../../ui/popup-shell';

@Component({
  selector: 'app-reservation-select-date',
  imports: [PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `<app-popup-shell title="reservation-app.chooseDate" />`,
})
export class ReservationSelectDateComponent {
  readonly artist = input.required<ArtistTable>();
  readonly product_id = input.required<string>();
}
