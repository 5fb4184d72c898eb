import { inject } from '@angular/core';
import { filter, take } from 'rxjs';
import { selectVisitor } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../realtime/analytics';

/** Counts who opens a catalog, once it is known who that is. */
export function reportVisit() {
  const analytics = inject(AnalyticsService);
  injectState()
    .watch(selectVisitor)
    .pipe(
      filter(visitor => visitor !== 'unknown'),
      take(1),
    )
    .subscribe(() => analytics.report('catalog_loaded'));
}
