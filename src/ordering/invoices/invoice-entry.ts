import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { InvoiceData } from '../../core/records/invoice';

/** One of the customer's companies, with the buttons that the parent passes. */
@Component({
  selector: 'app-invoice-entry',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'listitem', '[class.brief]': 'brief()' },
  template: `
    @let company = entry();
    @if (company.vatNumber) {
      <b>{{ 'invoice-data.vat-number' | translate }} : {{ company.vatNumber }}</b>
    }
    @if (company.company_name) {
      <p>{{ company.company_name }}</p>
    }
    @if (brief()) {
      <p>{{ company.activity }}</p>
    } @else {
      <p>{{ company.company_address }}</p>
      @if (company.vatOffice) {
        <p>{{ 'invoice-data.vat-office' | translate }} : {{ company.vatOffice }}</p>
      }
      @if (company.activity) {
        <p>{{ 'invoice-data.activity' | translate }} : {{ company.activity }}</p>
      }
    }
    <div class="buttons"><ng-content select="ion-button" /></div>
    <ng-content />
  `,
  styles: `
    :host {
      display: block;
      padding: var(--space-3) 0;

      &:not(:first-of-type) {
        border-top: 1px solid var(--line);
      }
    }

    b {
      font-size: var(--type-m);
    }

    p {
      &:empty {
        display: none;
      }
    }

    :host(.brief) {
      text-align: center;

      p {
        font-size: var(--type-xs);
        font-weight: 600;
      }
    }

    .buttons {
      display: flex;
      flex-wrap: wrap;
      justify-content: var(--buttons, center);
      margin-top: var(--space-1);

      &:empty {
        display: none;
      }
    }
  `,
})
export class InvoiceEntryComponent {
  readonly entry = input.required<InvoiceData>();
  /** Shows only the VAT number, name and activity. */
  readonly brief = input(false);
}
