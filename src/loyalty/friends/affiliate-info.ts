import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { PopupShellComponent } from '../../ui/popup-shell';
import { MarkupPipe } from '../../ui/texts/markup';

/** Popup that explains how to refer friends. */
@Component({
  selector: 'app-affiliate-info-modal',
  imports: [MarkupPipe, PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="affiliate.affiliate-order-modal-title">
      <div class="prose" [innerHTML]="affiliateInformationAndTerms() | markup"></div>
    </app-popup-shell>
  `,
})
export class AffiliateInfoModalComponent {
  readonly affiliateInformationAndTerms = input.required<string>();
}
