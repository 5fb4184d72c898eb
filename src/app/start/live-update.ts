import { Injectable, inject, signal } from '@angular/core';
import { TimeoutError, retry, withTimeout } from 'es-toolkit';
import { exhaustMap, filter, interval } from 'rxjs';
import { LocalStorage } from '../../core/data/local-storage';
import { developmentChannel, productionChannel } from '../../core/live-update-channels';
import { SetChangeChannelTimestamp, SetDeveloperMode } from '../../core/store/app';
import { SetLumoUpdateErrorFlag } from '../../core/store/auth';
import { injectState } from '../../core/store/state';
import { downloadUpdate, findUpdate, restartOnUpdate, unpackUpdate } from '../../platform/live-update';
import { nativePlatform } from '../../platform/native-platform';
import { injectDialogs } from '../../ui/dialogs';
import { updateScreenPopup } from '../popups';
import { channelOf } from './app-channel';

/**
 * Installs new versions of the web code in phone apps, without an update from the app store. The production channel and
 * the development channel have different versions.
 */
@Injectable({ providedIn: 'root' })
export class LiveUpdate {
  /** Progress of the download in percent. */
  readonly progress = signal(0);

  private formerFailure: string | null = null;

  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  private readonly dialogs = injectDialogs();
  private channel = productionChannel;
  private isUnpacked = false;
  private tapCount = 0;

  /** Uses the saved channel, and switches the channel after ten taps on the side menu's logo. */
  followChannel() {
    this.useChannel(channelOf(this.localStorage.read('appChannel')));
    if (!nativePlatform()) return;
    this.formerFailure = this.localStorage.read('lumoUpdateErrorFlag');
    this.state.each(SetChangeChannelTimestamp).subscribe(() => this.countTap());
    interval(30_000)
      .pipe(
        filter(() => this.channel === developmentChannel),
        exhaustMap(() => this.installUpdate()),
      )
      .subscribe();
  }

  /**
   * Calls `report` with the error if the update failed when the app started last time.
   *
   * An error of the current start stays in localStorage, and is reported at the next start.
   */
  reportFormerFailure(report: (failure: string) => void) {
    if (!this.formerFailure) return;
    report(this.formerFailure);
    if (!this.state.now(state => state.auth.lumoUpdateErrorFlag)) this.localStorage.remove('lumoUpdateErrorFlag');
  }

  /**
   * Installs an update if there is one, and restarts the app. Resolves with true if no update is needed, and with false
   * after a failure.
   */
  async installUpdate(): Promise<boolean> {
    let stepError: 'general-error' | 'downloading-error' | 'extract-error' = 'general-error';
    try {
      // Gives up after a few retries or the first timeout, because the app doesn't start before this request has ended.
      const update = await retry(() => withTimeout(() => findUpdate(this.channel), 8000), {
        retries: this.channel === productionChannel ? 7 : 0,
        delay: attempt => attempt * 1000,
        shouldRetry: error => !(error instanceof TimeoutError),
      });
      if (!update || this.isUnpacked) return true;

      void this.dialogs.open(updateScreenPopup);
      stepError = 'downloading-error';
      await downloadUpdate(update, progress => this.progress.set(progress));
      stepError = 'extract-error';
      await unpackUpdate(update);
      this.isUnpacked = true;
      await restartOnUpdate();
    } catch (error) {
      console.error(error);
      this.dialogs.close(updateScreenPopup.id);
      this.state.dispatch(new SetLumoUpdateErrorFlag(stepError));
      // Saves the error for `reportFormerFailure()`, which reports it at the next start.
      this.localStorage.write('lumoUpdateErrorFlag', stepError);
    }
    return false;
  }

  private useChannel(channel: string) {
    this.channel = channel;
    this.localStorage.write('appChannel', channel);
    this.state.dispatch(new SetDeveloperMode(channel !== productionChannel));
  }

  private countTap() {
    this.tapCount = (this.tapCount + 1) % 10;
    if (this.tapCount) return;
    this.useChannel(this.channel === productionChannel ? developmentChannel : productionChannel);
    void this.dialogs.toast(`You are now in ${this.channel} branch`, {
      color: 'dark',
      duration: 5000,
      buttons: [{ text: 'OK', role: 'cancel' }],
    });
    void this.installUpdate();
  }
}
