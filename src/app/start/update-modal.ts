import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { settings } from '../../core/settings';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { AnimationComponent } from '../../ui/animation';
import { onBackButton } from '../../ui/back-button';
import { confirmExit } from '../../ui/confirm-exit';
import { injectDialogs } from '../../ui/dialogs';
import { LoaderComponent } from '../../ui/loader';
import { setPopupLabel } from '../../ui/popup-shell';
import { BrandIconComponent } from '../brand-icon';
import { LiveUpdate } from './live-update';

/** Covers the app and shows the progress while an update is installed. */
@Component({
  selector: 'app-update-modal',
  imports: [AnimationComponent, BrandIconComponent, IonProgressBar, LoaderComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './update-modal.html',
  styleUrl: './update-modal.scss',
})
export class UpdateModalComponent {
  protected readonly progress = inject(LiveUpdate).progress;
  protected readonly settings = settings();
  private readonly state = injectState();
  protected readonly group = this.state.group;

  constructor() {
    setPopupLabel('loading-please-wait');
    const dialogs = injectDialogs();
    const current_bundle_version = this.state.now(state => state.platformInfo.versionNumber) ?? undefined;
    inject(AnalyticsService).report('update_modal_loaded', { current_bundle_version });
    onBackButton(() => confirmExit(dialogs), 10_000);
  }
}
