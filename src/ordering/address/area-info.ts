import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { DeliveryArea } from '../../core/records/address';
import { PopupShellComponent } from '../../ui/popup-shell';
import { EuroPipe } from '../../ui/texts/euro';
import { areaCostText } from './areas';

/** Popup with all terms of a delivery area. Shows the schedule only if the area has one of its own. */
@Component({
  selector: 'app-delivery-areas-info-modal',
  imports: [EuroPipe, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (currentDeliveryArea(); as area) {
      <app-popup-shell [title]="area.store ?? ''" [style.--area]="area.fillColor" [class.coloured]="area.fillColor">
        @if (area.fixed_address_id && area.fixedAddressName) {
          <p>
            <b>{{ 'delivery-areas.fixed-point-address' | translate }}</b> <small>{{ area.fixedAddressName }}</small>
          </p>
        }
        <p>
          {{ 'delivery-areas.minimum-order' | translate }}:&nbsp;<b>{{ area.minOrder || 0 | euro }}</b>
        </p>
        @if (cost(); as cost) {
          <p>
            <b>{{ 'delivery-areas.cost-for-delivery' | translate }}:</b>&nbsp;{{ cost }}
          </p>
        }
        @if (area.showSchedule && area.scheduleComment) {
          <p class="strong">{{ area.scheduleComment }}</p>
        }
        @if (area.comment) {
          <p>{{ area.comment }}</p>
        }
        @if (area.showSchedule) {
          <dl>
            @for (row of area.scheduleArray; track row.day) {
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
      --title-background: color-mix(in srgb, var(--area) 45%, #000);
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
