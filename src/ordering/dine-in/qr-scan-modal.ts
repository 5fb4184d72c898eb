import { ChangeDetectionStrategy, Component, DestroyRef, ViewEncapsulation, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { exhaustMap } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import { SetTriggerForNewBranchLinkData } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { followLink } from '../../platform/links';
import { scannedCodes } from '../../platform/scanner';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';

const scanningClass = 'barcode-scanning-active';

/** QR scanner for the code on a table. The code contains a short link, which opens the app for that table. */
@Component({
  selector: 'app-qr-scan-modal',
  imports: [PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // Makes the styles global, because they hide the page in front of the camera's picture.
  encapsulation: ViewEncapsulation.None,
  template: `
    <app-popup-shell title="Scanning" filled>
      <p>{{ 'popups.dine-in-modal.scan-the-table' | translate }}</p>
      <div class="viewfinder"></div>
    </app-popup-shell>
  `,
  styleUrl: './qr-scan-modal.scss',
})
export class QrScanModalComponent {
  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly data = inject(DataStorageService);

  constructor() {
    document.body.classList.add(scanningClass);
    inject(DestroyRef).onDestroy(() => document.body.classList.remove(scanningClass));
    scannedCodes
      .pipe(
        exhaustMap(bitlyUrl => this.data.resolveShortLink({ bitlyUrl }).catch(() => null)),
        takeUntilDestroyed(),
      )
      .subscribe({
        next: result =>
          result ? this.openLink(result.finalUrl) : this.closeWithAlert('errorMessages.problem_reaching_server'),
        error: () => this.closeWithAlert('open_camera_and_scan_table_qr'),
      });
  }

  private openLink(link?: string) {
    if (!link) return this.closeWithAlert('popups.dine-in-modal.table-not-found');
    this.popup.close();
    // Without a new timestamp, a link equal to the last one would be ignored.
    this.state.dispatch(new SetTriggerForNewBranchLinkData(`${Date.now()}`));
    void followLink(link);
  }

  private closeWithAlert(message: string) {
    this.popup.close();
    void this.dialogs.alert(message);
  }
}
