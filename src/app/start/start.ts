import { inject } from '@angular/core';
import { filter, timer } from 'rxjs';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../realtime/analytics';
import { loadControls } from '../../ui/dialogs';
import { DeepLinks } from '../links/deep-links';
import { LiveUpdate } from './live-update';

export function start() {
  inject(DeepLinks).follow();
  reportStart();
  // Whoever finds no connection then asks for them once more.
  timer(2000).subscribe(() => {
    loadControls().catch(() => undefined);
    // What tells of a lost connection can't be fetched then.
    document.body.append(
      Object.assign(document.createElement('ion-icon'), { src: 'assets/icons/wifi.svg', hidden: true }),
    );
  });
}

function reportStart() {
  const analytics = inject(AnalyticsService);
  inject(LiveUpdate).reportFormerFailure(comment => analytics.vlAnalyticsMessage('lumo_update_error', { comment }));
  injectState()
    .watch(({ currentStore, groupApp }) => currentStore.currentStoreId && groupApp.groupApp)
    .pipe(filter(Boolean))
    .subscribe(() => analytics.vlAnalyticsMessage('app_loaded'));
}
