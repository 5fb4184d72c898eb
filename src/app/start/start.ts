import { inject } from '@angular/core';
import { filter } from 'rxjs';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../realtime/analytics';
import { LiveUpdate } from './live-update';

/** Reports how the start went. */
export function start() {
  const analytics = inject(AnalyticsService);
  const { formerFailure } = inject(LiveUpdate);
  if (formerFailure) analytics.vlAnalyticsMessage('lumo_update_error', { comment: formerFailure });
  injectState()
    .watch(({ currentStore, groupApp }) => currentStore.currentStoreId && groupApp.groupApp)
    .pipe(filter(Boolean))
    .subscribe(() => analytics.vlAnalyticsMessage('app_loaded'));
}
