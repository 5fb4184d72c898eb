import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PopupShellComponent } from '../../ui/popup-shell';

// TODO(land): choosing a table, scanning its code, and what a browser says instead
@Component({
  selector: 'app-dine-in-modal',
  imports: [PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="popups.dine-in-modal.title">
      {{ 'popups.dine-in-modal.select-table' | translate }}
    </app-popup-shell>
  `,
})
export class DineInModalComponent {
  readonly selectedTableIdFromLink = input<string | null>(null);
  readonly selectedStoreFromLink = input<string | null>(null);
}
