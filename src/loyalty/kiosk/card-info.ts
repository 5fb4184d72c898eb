import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { PopupShellComponent } from '../../ui/popup-shell';
import { MemberCodeComponent } from './member-code';

const instructionsKey = 'kiosk-page.scan-the-above-qr-code-to-connect-to-kiosk-app';

/** Popup that explains how to use the member card at the kiosk. */
@Component({
  selector: 'app-kiosk-qr-info-modal',
  imports: [MemberCodeComponent, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="kiosk-page.kiosk-qr-info-modal.title">
      <p>{{ text() | translate }}</p>
      <app-member-code label="kiosk-page.or-enter-the-code" />
    </app-popup-shell>
  `,
  styles: `
    p {
      margin-bottom: var(--space-4);
      text-align: center;
    }
  `,
})
export class KioskQrInfoModalComponent {
  private readonly group = injectState().group;
  protected readonly text = computed(() =>
    this.group()?.pointsSystem ? instructionsKey : `${instructionsKey}-without-points`,
  );
}
