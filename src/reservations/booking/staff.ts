import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { PopupShellComponent } from '../../ui/popup-shell';

@Component({
  selector: 'app-reservation-select-artist',
  imports: [PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `<app-popup-shell title="reservation-app.chooseArtist" />`,
})
export class ReservationSelectArtistComponent {
  /** The service of the cart that is booked. */
  readonly product_id = input.required<string>();
}
