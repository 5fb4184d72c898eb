import { inject } from '@angular/core';
import { filter, timer } from 'rxjs';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { loadOverlayControllers } from '../../ui/dialogs';
import { DeepLinks } from '../links/deep-links';
import { LiveUpdate } from './live-update';

export function start() {
  inject(DeepLinks).startListening();
  reportStart();
  // Preloads Ionic's overlay controllers. If that fails, they load with the first alert or popup.
  timer(2000).subscribe(() => {
    loadOverlayControllers().catch(() => undefined);
    // Preloads the icon of the message about a lost connection, since it can't be fetched without a connection.
    const preloadedIcon = document.createElement('i');
    preloadedIcon.style.cssText = 'position: absolute; visibility: hidden; mask-image: url(assets/icons/wifi.svg)';
    document.body.append(preloadedIcon);
  });
}

function reportStart() {
  const analytics = inject(AnalyticsService);
  inject(LiveUpdate).reportFormerFailure(comment => analytics.report('lumo_update_error', { comment }));
  injectState()
    .watch(({ currentStore, groupApp }) => currentStore.currentStoreId && groupApp.groupApp)
    .pipe(filter(Boolean))
    .subscribe(() => analytics.report('app_loaded'));
}
