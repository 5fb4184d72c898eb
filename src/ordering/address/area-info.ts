import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { DeliveryArea } from '../../core/records/address';
import { PopupShellComponent } from '../../ui/popup-shell';
import { EuroPipe } from '../../ui/texts/euro';
import { areaCostText } from './areas';

/** All terms of a delivery area, with its schedule if it has its own. */
@Component({
  selector: 'app-delivery-areas-info-modal',
  imports: [EuroPipe, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (currentDeliveryArea(); as it) {
      <app-popup-shell [title]="it.store ?? ''" [style.--area]="it.fillColor" [class.coloured]="it.fillColor">
        @if (it.fixed_address_id && it.fixedAddressName) {
          <p>
            <b>{{ 'delivery-areas.fixed-point-address' | translate }}</b> <small>{{ it.fixedAddressName }}</small>
          </p>
        }
        <p>
          {{ 'delivery-areas.minimum-order' | translate }}:&nbsp;<b>{{ it.minOrder | euro }}</b>
        </p>
        @if (cost(); as cost) {
          <p>
            <b>{{ 'delivery-areas.cost-for-delivery' | translate }}:</b>&nbsp;{{ cost }}
          </p>
        }
        @if (it.showSchedule && it.scheduleComment) {
          <p class="strong">{{ it.scheduleComment }}</p>
        }
        @if (it.comment) {
          <p>{{ it.comment }}</p>
        }
        @if (it.showSchedule) {
          <dl>
            @for (row of it.scheduleArray; track row.day) {
              <dt>{{ row.day }}</dt>
              <dd>{{ row.schedule }}</dd>
            }
          </dl>
        }
      </app-popup-shell>
    }
  `,
  styles: `
    /* Darkened, so that the white title is readable on every colour. */
    .coloured {
      --title-background: color-mix(in srgb, var(--area) 65%, #000);
      --title-color: #fff;
    }

    p,
    dl {
      margin: 0 0 var(--space-2);
    }

    .strong {
      color: var(--ion-color-danger);
      font-weight: 700;
    }

    dl {
      display: grid;
      grid-template-columns: 1fr auto;
      gap: var(--space-1) var(--space-4);
    }

    dd {
      margin: 0;
      white-space: nowrap;
    }
  `,
})
export class DeliveryAreasInfoModalComponent {
  readonly currentDeliveryArea = input<DeliveryArea>();

  private readonly translateService = inject(TranslateService);
  protected readonly cost = computed(() => {
    this.translateService.currentLang();
    const area = this.currentDeliveryArea();
    return area && areaCostText(area, key => this.translateService.instant(key), true);
  });
}
