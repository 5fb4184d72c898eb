import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { ChoiceComponent } from '../../ui/choice';
import { injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { PopupShellComponent } from '../../ui/popup-shell';
import { CheckLocationDistanceService } from '../address/location-distance';
import { NearestFirstComponent } from '../address/nearest-first';

/** List of the group's meeting points, sorted by distance if the customer can be located. */
@Component({
  selector: 'app-fixed-points-address-selection-modal',
  imports: [ChoiceComponent, IconComponent, NearestFirstComponent, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="select-fixed-points-address-modal.fixed-points-address-selection-modal.title">
      @let hasSeveralPoints = points().length > 1;
      @if (hasSeveralPoints) {
        <button
          slot="start"
          type="button"
          class="icon-button"
          [disabled]="nearestFirst.isMeasuring()"
          [attr.aria-label]="'new-address-modal.locate-again' | translate"
          (click)="nearestFirst.confirmAndSort()"
        >
          <app-icon src="assets/icons/gps.svg" />
        </button>
      }
      <app-nearest-first
        #nearestFirst
        [places]="points()"
        [measureDistances]="measureDistances"
        question="select-fixed-points-address-modal.fixed-points-address-selection-modal.do-you-want-to-order-by-location"
      />
      @for (point of nearestFirst.sortedPlaces(); track point.fixed_address_id) {
        @let distance = hasSeveralPoints && !nearestFirst.isMeasuring() && point.estimatedDistanceFromClientGps;
        <button
          appChoice
          [name]="point.name"
          [aside]="distance ? distance + ' km' : ''"
          (click)="popup.close(point.fixed_address_id)"
        >
          {{ point.address?.formatted_address }}
        </button>
      }
    </app-popup-shell>
  `,
})
export class FixedPointsAddressSelectionModalComponent {
  readonly popup = injectPopup<string>();

  private readonly distanceService = inject(CheckLocationDistanceService);
  private readonly fixedPoints = injectState().select(state => state.deliveryMethodAddress.fixedPointsAddresses);
  protected readonly points = computed(() => this.fixedPoints() ?? []);
  protected readonly measureDistances = (withAlerts: boolean) =>
    this.distanceService.measureMeetingPoints(this.points(), withAlerts);
}
