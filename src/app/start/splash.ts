import { Injectable, signal } from '@angular/core';
import { delay, withTimeout } from 'es-toolkit';
import type { GroupApp } from '../../core/records/group';
import { nativePlatform } from '../../platform/native-platform';
import { injectDialogs } from '../../ui/dialogs';
import { splashScreenPopup } from '../popups';

/**
 * True if the group has a splash screen for this device: always in phone apps, in narrow browser windows if enabled.
 */
export const hasSplashScreen = ({ splash_screen_active, splashScreenImage, splash_screen_active_browser }: GroupApp) =>
  Boolean(splash_screen_active && splashScreenImage) &&
  Boolean(nativePlatform() || (splash_screen_active_browser && innerWidth < 900));

@Injectable({ providedIn: 'root' })
export class Splash {
  /** True once the splash screen has closed, or if there is none. */
  readonly done = signal(false);

  private readonly dialogs = injectDialogs();

  /** `undisturbed` is false after a failed update: then the app opens without the splash screen. */
  async show(groupApp: GroupApp, undisturbed: boolean) {
    // The app opens without the picture if the popup's scripts don't arrive.
    const load = () => withTimeout(splashScreenPopup.load, 10_000).catch(() => null);
    if (undisturbed && hasSplashScreen(groupApp) && (await load())) {
      void this.dialogs.open(splashScreenPopup, { groupApp });
      await delay(4000);
    }
    this.done.set(true);
    this.dialogs.close(splashScreenPopup.id);
  }
}
