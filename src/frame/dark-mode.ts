import { inject } from '@angular/core';
import { SetSelectedTheme } from '../core/store/app';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../customer/analytics/analytics';

/** Returns whether the dark theme is on, and a function to switch it. */
export function injectDarkMode() {
  const { isDark, dispatch } = injectState();
  const analytics = inject(AnalyticsService);

  return {
    dark: isDark,
    toggle() {
      const becomesDark = !isDark();
      analytics.report('dark_mode', { comment: becomesDark });
      dispatch(new SetSelectedTheme(becomesDark ? 'dark' : 'light'));
    },
  };
}
