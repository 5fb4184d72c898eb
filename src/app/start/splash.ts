import { Injectable, signal } from '@angular/core';
import { delay, withTimeout } from 'es-toolkit';
import type { GroupApp } from '../../core/records/group';
import { nativePlatform } from '../../platform/native-platform';
import { injectDialogs } from '../../ui/dialogs';
import { splashScreenPopup } from '../popups';

/** Groups with a picture of their own greet with it: in every phone app, in narrow browser windows if they like. */
export const hasSplashScreen = ({ splash_screen_active, splashScreenImage, splash_screen_active_browser }: GroupApp) =>
  Boolean(splash_screen_active && splashScreenImage) &&
  Boolean(nativePlatform() || (splash_screen_active_browser && innerWidth < 900));

@Injectable({ providedIn: 'root' })
export class Splash {
  /** The opening animation is over, or there was none. */
  readonly done = signal(false);

  private readonly dialogs = injectDialogs();

  /** Not on top of a start that was disturbed already. */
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
