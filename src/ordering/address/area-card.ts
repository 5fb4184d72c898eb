import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { DeliveryArea } from '../../core/records/address';
import { IconComponent } from '../../ui/icon';
import { EuroPipe } from '../../ui/texts/euro';
import { areaCostText } from './areas';

/** Summary of a delivery area: minimum order, delivery cost and comments. */
@Component({
  selector: 'app-area-card',
  imports: [EuroPipe, IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.--area]': 'area().fillColor', '[class.tinted]': 'tinted()' },
  template: `
    @let deliveryArea = area();
    @if (deliveryArea.fixed_address_id && deliveryArea.fixedAddressName) {
      <small>{{ 'delivery-areas.fixed-point-address' | translate }}</small>
    }
    @if (!tinted() && deliveryArea.store) {
      <h3>{{ deliveryArea.store }}</h3>
    }
    @if (deliveryArea.fixed_address_id && deliveryArea.fixedAddressName) {
      <p>{{ deliveryArea.fixedAddressName }}</p>
    }
    <p>{{ 'delivery-areas.minimum-order' | translate }}&nbsp;{{ deliveryArea.minOrder || 0 | euro }}</p>
    @if (cost(); as cost) {
      <p>
        {{ 'delivery-areas.cost-for-delivery' | translate }}:&nbsp;{{ cost }}
        @if (deliveryArea.delivery_cost_per_kilometer_active) {
          <app-icon src="assets/icons/info.svg" />
        }
      </p>
    }
    @if (freeDeliveryAmount(); as amount) {
      <p class="strong">{{ 'delivery-areas.free-delivery-over' | translate }} {{ amount | euro }}</p>
    }
    @if (deliveryArea.showSchedule && deliveryArea.scheduleComment) {
      <p class="strong">{{ deliveryArea.scheduleComment }}</p>
    }
    @if (deliveryArea.comment) {
      <p>{{ deliveryArea.comment }}</p>
    }
  `,
  styles: `
    :host {
      display: block;
      padding: var(--space-3) var(--space-4);
      border-top: 5px solid var(--area, transparent);
      font-size: var(--type-xs);
      text-align: start;
    }

    :host(.tinted) {
      background: color-mix(in srgb, var(--area) 24%, transparent);
    }

    h3 {
      font-size: var(--type-s);
    }

    small {
      color: var(--text-soft);
    }

    .strong {
      color: var(--ion-color-danger);
      font-weight: 600;
    }

    app-icon {
      font-size: 1.2em;
      vertical-align: text-bottom;
    }
  `,
})
export class AreaCardComponent {
  readonly area = input.required<DeliveryArea>();
  /** Fills the card with the area's colour, and hides the store's name. */
  readonly tinted = input(false);

  private readonly translateService = inject(TranslateService);
  protected readonly freeDeliveryAmount = computed(() => Number(this.area().free_delivery_over_amount));
  protected readonly cost = computed(() => {
    this.translateService.currentLang();
    return areaCostText(this.area(), key => this.translateService.instant(key));
  });
}
