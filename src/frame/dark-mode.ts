import { inject } from '@angular/core';
import { SetSelectedTheme } from '../core/store/app';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../realtime/analytics';

/** Whether the app is dark, and the customer's way to change it. */
export function injectDarkMode() {
  const state = injectState();
  const analytics = inject(AnalyticsService);
  const dark = state.select(({ groupApp }) => groupApp.selectedTheme === 'dark');

  return {
    dark,
    toggle() {
      const comment = !dark();
      analytics.report('dark_mode', { comment });
      state.dispatch(new SetSelectedTheme(comment ? 'dark' : 'light'));
    },
  };
}
