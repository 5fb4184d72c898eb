import { inject } from '@angular/core';
import { SetSelectedTheme } from '../core/store/app';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../customer/analytics/analytics';

/** Returns whether the dark theme is on, and a function to switch it. */
export function injectDarkMode() {
  const { isDark: dark, dispatch } = injectState();
  const analytics = inject(AnalyticsService);

  return {
    dark,
    toggle() {
      const comment = !dark();
      analytics.report('dark_mode', { comment });
      dispatch(new SetSelectedTheme(comment ? 'dark' : 'light'));
    },
  };
}
