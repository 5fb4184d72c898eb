import { Injectable, inject, signal } from '@angular/core';
import { delay, withTimeout } from 'es-toolkit';
import type { GroupApp } from '../../core/records/group';
import { nativePlatform } from '../../platform/native-platform';
import { injectDialogs } from '../../ui/dialogs';
import { splashScreenPopup } from '../popups';
import { FeatureStarter } from './start-features';

/**
 * Returns whether this device shows the group's splash screen. Phone apps always show it. Browsers show it only in
 * narrow windows, and only if the group has enabled that.
 */
const hasSplashScreen = ({ splash_screen_active, splashScreenImage, splash_screen_active_browser }: GroupApp) =>
  Boolean(splash_screen_active && splashScreenImage) &&
  Boolean(nativePlatform() || (splash_screen_active_browser && innerWidth < 900));

@Injectable({ providedIn: 'root' })
export class Splash {
  /** True once the splash screen has closed, or if there is none. */
  readonly isDone = signal(false);

  private readonly dialogs = injectDialogs();
  private readonly features = inject(FeatureStarter);

  /** Shows the splash screen for a few seconds, but not after a failed update. */
  async show(groupApp: GroupApp, isUpdateDone: boolean) {
    // If the popup's scripts don't load, the app opens without the splash screen.
    const load = () => withTimeout(splashScreenPopup.load, 10_000).catch(() => null);
    if (isUpdateDone && hasSplashScreen(groupApp) && (await load())) {
      void this.dialogs.open(splashScreenPopup, { groupApp });
      // Signs the customer in meanwhile, because the first page waits for the login state.
      this.features.start();
      await delay(4000);
    }
    this.isDone.set(true);
    this.dialogs.close(splashScreenPopup.id);
  }
}
