import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { euro } from '../../core/euro';
import type { CartProduct } from '../../core/records/product';
import { Spinner } from '../../ui/spinner';

/** Name, duration and price of the service that is being booked. */
@Component({
  selector: 'app-service-facts',
  imports: [Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h2>{{ heading() | translate }}</h2>
    <p>
      {{ 'reservation-app.service' | translate }} <b>{{ service().name }}</b>
    </p>
    @if (service().service_duration_min; as minutes) {
      <p>{{ 'reservation-app.duration' | translate }} {{ minutes }} {{ 'minutes' | translate }}</p>
    }
    @if (cost(); as cost) {
      <p>{{ 'reservation-app.cost' | translate }} {{ cost | translate }}</p>
    } @else if (isPriceLoading() !== undefined) {
      <p>
        {{ 'reservation-app.cost' | translate }}
        <ion-spinner name="dots" />
      </p>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
      align-content: start;
    }

    ion-spinner {
      height: 1lh;
      vertical-align: bottom;
    }
  `,
})
export class ServiceFactsComponent {
  readonly heading = input.required<string>();
  readonly service = input.required<CartProduct>();
  /** True while the price is loading. If this input is `undefined`, a missing price is left out, without a spinner. */
  readonly isPriceLoading = input<boolean>();

  protected readonly cost = computed(() => {
    const { gift, productTotal } = this.service();
    if (this.isPriceLoading()) return undefined;
    return gift ? 'free' : productTotal && euro(productTotal);
  });
}
