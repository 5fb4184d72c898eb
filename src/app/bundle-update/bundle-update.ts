import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { first } from 'rxjs';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { openExternalUrl } from '../../platform/browser';
import { AnimationComponent } from '../../ui/animation';
import { onBackButton } from '../../ui/back-button';
import { confirmExit } from '../../ui/confirm-exit';
import { injectDialogs } from '../../ui/dialogs';
import { BrandIconComponent } from '../brand-icon';
import { publishedApp } from './published-app';

/** Asks the customer to install a new version from the app store, because the phone app is too old. */
@Component({
  selector: 'app-bundle-update',
  imports: [AnimationComponent, BrandIconComponent, IonButton, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './bundle-update.html',
  styleUrl: './bundle-update.scss',
})
export class BundleUpdatePage {
  private readonly state = injectState();
  protected readonly group = this.state.group;
  protected readonly system = this.state.select(({ platformInfo }) =>
    platformInfo.androidPlatform ? 'android' : 'ios',
  );
  protected readonly newApp = computed(() => publishedApp(this.group() ?? { group: '' }, this.system()));
  protected readonly download = () => openExternalUrl(this.newApp().url);

  constructor() {
    const dialogs = injectDialogs();
    onBackButton(() => confirmExit(dialogs), 1000);
    const analytics = inject(AnalyticsService);
    // Waits until a store is selected, because analytics reports contain its id.
    this.state
      .watch(state => state.currentStore.currentStoreId)
      .pipe(first(Boolean))
      .subscribe(() =>
        analytics.report('bundle_update_page_loaded', {
          current_bundle_version: this.state.now(state => state.platformInfo.versionNumber) ?? undefined,
          new_bundle_version: this.newApp().version,
        }),
      );
  }
}
