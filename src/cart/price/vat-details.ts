import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { PopupShellComponent } from '../../ui/popup-shell';
import { EuroPipe } from '../../ui/texts/euro';

/** Taxes of the order by VAT rate. */
@Component({
  selector: 'app-vat-levels-details-modal',
  imports: [EuroPipe, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="popups.vat-level-details-modal.title">
      <table>
        <thead>
          <tr>
            <th>{{ 'popups.vat-level-details-modal.vat' | translate }}</th>
            <th>{{ 'popups.vat-level-details-modal.total-amount' | translate }}</th>
          </tr>
        </thead>
        <tbody>
          @for (level of levels(); track level.vat_level_id) {
            <tr>
              <td>{{ level.percent }}%</td>
              <td>{{ level.total | euro }}</td>
            </tr>
          }
        </tbody>
      </table>
    </app-popup-shell>
  `,
  styles: `
    table {
      width: 100%;
      border-collapse: collapse;
      font-variant-numeric: tabular-nums;
    }

    :is(th, td) {
      padding: var(--space-2) 0;
      border-bottom: 1px solid var(--line);
      text-align: start;

      &:last-child {
        text-align: end;
      }
    }

    tbody tr:last-child td {
      border: 0;
    }
  `,
})
export class VatLevelsDetailsModalComponent {
  private readonly state = injectState();
  private readonly totals = this.state.select(({ cartPrices }) => cartPrices.cartPrices?.vatLevelsTotals ?? {});

  protected readonly levels = computed(() => {
    const vatLevels = this.state.currentStore()?.catalogVatLevels ?? [];
    return Object.entries(this.totals()).flatMap(([id, total]) => {
      const level = vatLevels.find(({ vat_level_id }) => `${vat_level_id}` === id);
      return level && Number(total) ? { ...level, total: Number(total).toFixed(2) } : [];
    });
  });
}
