import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { timeZoneOf } from '../../core/time-zone';
import { formatLongDate } from '../../ui/dates/dates';
import { textFor } from '../../ui/texts/text-for';

/** Shows the date, the staff member and the duration of a booked service. */
@Component({
  selector: 'app-booking-summary',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (booking().slot; as slot) {
      <p>
        <b>{{ keyPrefix + 'date' | translate }}</b>:
        {{ formatLongDate(slot.date.day, state.language(), timeZoneOf(state.currentStore())) }}, {{ slot.hour }}
      </p>
    }
    @if (booking().staffMember) {
      <p>
        <b>{{ keyPrefix + 'table' | translate }}</b>: {{ staffName() }}
      </p>
      @if (booking().service?.service_duration_min; as minutes) {
        <p>
          <b>{{ 'reservation-app.duration' | translate }}</b> {{ minutes }} {{ 'minutes' | translate }}
        </p>
      }
      @if (booking().service?.name; as name) {
        <p>
          <b>{{ 'reservation-app.service' | translate }}</b> {{ name }}
        </p>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-1);
    }
  `,
})
export class BookingSummaryComponent {
  protected readonly state = injectState();
  protected readonly keyPrefix = 'reservation-app.reservation-send-order-popup.';
  protected readonly formatLongDate = formatLongDate;
  protected readonly timeZoneOf = timeZoneOf;

  protected readonly booking = this.state.select(({ cart, deliveryMethodAddress, reservations }) => ({
    slot: reservations.reservationSelectedDate,
    staffMember: deliveryMethodAddress.selectedDineInTable,
    service: cart.products?.[0],
  }));
  protected readonly staffName = computed(() => {
    const { staffMember } = this.booking();
    return (
      (this.state.group()?.appointmentsActive && textFor(staffMember?.user_name, this.state.language(), 'el')) ||
      staffMember?.name
    );
  });
}
