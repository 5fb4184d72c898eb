import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { appQrCode } from '../../core/pictures';
import { selectMobileBrowserSystem } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { openExternalUrl } from '../../platform/browser';
import { AnimationComponent } from '../../ui/animation';
import { PopupShellComponent } from '../../ui/popup-shell';

/** Popup for browsers, which can't scan a table's QR code. Suggests the phone app or the phone's own camera instead. */
@Component({
  selector: 'app-no-scanner-available-modal',
  imports: [AnimationComponent, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="download_app">
      <h3>{{ 'popups.dine-in-modal.get-the-app-to-scan' | translate }}</h3>
      @if (system(); as system) {
        <button
          type="button"
          [attr.aria-label]="'download_app' | translate"
          (click)="openExternalUrl(group()?.branch_link)"
        >
          <app-animation [name]="'download-now-' + system" />
        </button>
      } @else {
        <div class="phones">
          <app-animation name="download-now-android" />
          <app-animation name="download-now-ios" />
        </div>
        <img alt="QR" width="100" height="100" [src]="appCode(group())" />
      }
      <p class="or">{{ 'ui.or' | translate }}</p>
      <p>{{ 'open_camera_and_scan_table_qr' | translate }}</p>
    </app-popup-shell>
  `,
  styleUrl: './no-scanner.scss',
})
export class NoScannerAvailableModalComponent {
  private readonly state = injectState();
  protected readonly group = this.state.group;
  protected readonly openExternalUrl = openExternalUrl;
  protected readonly appCode = appQrCode;

  protected readonly system = this.state.select(selectMobileBrowserSystem);
}
