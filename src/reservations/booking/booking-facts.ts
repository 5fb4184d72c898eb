import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Reservation } from '../../core/records/reservation';
import { injectState } from '../../core/store/state';
import { timeZoneOf } from '../../core/time-zone';
import { storeLatLng } from '../../ordering/address/areas';
import { openOnMap } from '../../platform/browser';
import { formatDateTime } from '../../ui/dates/dates';
import { IconComponent } from '../../ui/icon';
import { storeAddress } from '../../ui/texts/store-name';
import { textFor } from '../../ui/texts/text-for';

/** Address, time, service and staff member of a booking. */
@Component({
  selector: 'app-booking-facts',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (store() || isFinished()) {
      <p>
        <app-icon src="assets/icons/pin.svg" />
        @if (latLng(); as latLng) {
          <button type="button" (click)="openOnMap(latLng)">
            <b>{{ state.group()?.app_name }}</b> {{ address() }}
          </button>
        } @else {
          <span>
            <b>{{ state.group()?.app_name }}</b> {{ address() }}
          </span>
        }
      </p>
    }
    <p>
      <app-icon src="assets/icons/calendar.svg" />
      <b>{{ formatDateTime(booking().date, state.language(), timeZoneOf(store())) }}</b>
    </p>
    <p>
      <app-icon src="assets/icons/user.svg" />
      <span>
        <b>{{ booking().product_name }}</b> {{ 'reservation-app.with' | translate }}
        {{ textFor(booking().table_name, state.language(), 'el') }}
      </span>
    </p>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
      text-align: start;
    }

    p {
      display: flex;
      gap: var(--space-2);
    }

    app-icon {
      height: 1lh;
      font-size: 18px;
    }

    button {
      position: relative;
      padding: 0;
      border: 0;
      background: none;
      text-align: start;
      cursor: pointer;

      &:hover {
        text-decoration: underline;
      }

      /* Enlarges the touch area without changing the line height. */
      &::after {
        position: absolute;
        inset: calc((1lh - 44px) / 2) 0;
        content: '';
      }
    }
  `,
})
export class BookingFactsComponent {
  readonly booking = input.required<Reservation>();
  /** True if the booking is finished. If its store no longer exists, only the app's name is shown. */
  readonly isFinished = input(false);
  readonly linksToMap = input(false, { transform: booleanAttribute });

  protected readonly state = injectState();
  protected readonly formatDateTime = formatDateTime;
  protected readonly textFor = textFor;
  protected readonly timeZoneOf = timeZoneOf;
  protected readonly openOnMap = openOnMap;
  private readonly stores = this.state.select(({ stores }) => stores.stores);
  protected readonly store = computed(() => this.stores()?.find(store => store.store_id === this.booking().store_id));
  protected readonly address = computed(() => {
    const store = this.store();
    const address = store && storeAddress(store, this.state.language());
    return address ? `| ${address}` : '';
  });
  protected readonly latLng = computed(() => this.linksToMap() && storeLatLng(this.store() ?? {}));
}
