import { inject } from '@angular/core';
import { filter, take } from 'rxjs';
import { selectVisitor } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../customer/analytics/analytics';

/** Reports to the analytics that the customer has opened the catalog, once the login state is known. */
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
