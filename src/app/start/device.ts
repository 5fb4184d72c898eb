import { Injectable, inject } from '@angular/core';
import { LocalStorage, SessionStorage } from '../../core/data/local-storage';
import { settings } from '../../core/settings';
import {
  SetAndroidMobilePlatform,
  SetAndroidPlatform,
  SetBrowserPlatform,
  SetCookiesEnabled,
  SetDeviceID,
  SetIOSMobilePlatform,
  SetIOSPlatform,
  SetRootDir,
  SetSessionID,
  SetVersionNumber,
  SetWebp,
} from '../../core/store/app';
import { SetLoginState } from '../../core/store/auth';
import { injectState } from '../../core/store/state';
import { uuid } from '../../core/uuid';
import { phoneId } from '../../platform/device';
import { nativePlatform, runsOn } from '../../platform/native-platform';
import { supportsWebp } from '../../platform/webp';

/** Writes platform, device id and session id to the state, and the login state that follows from the saved token. */
@Injectable({ providedIn: 'root' })
export class Device {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  private readonly sessionStorage = inject(SessionStorage);

  /**
   * Writes the data of this device to the state. `version` is the version of the phone app; `undefined` in browsers.
   */
  detect(version?: string) {
    const platform = nativePlatform();
    const isAndroid = runsOn('android');
    const isIOS = runsOn('ios');
    this.forgetTableAccount();
    const hasToken = this.localStorage.read('qv_token') || this.sessionStorage.read('tableAccount');
    this.state.dispatch(
      new SetAndroidPlatform(isAndroid),
      new SetIOSPlatform(isIOS),
      // A phone app that runs on a computer counts as a browser.
      new SetBrowserPlatform(!platform || !matchMedia('(any-pointer: coarse)').matches),
      new SetAndroidMobilePlatform(Boolean(platform) && isAndroid),
      new SetIOSMobilePlatform(Boolean(platform) && isIOS),
      new SetVersionNumber(version ?? null),
      new SetSessionID(uuid()),
      new SetRootDir(settings().rootDir),
      new SetCookiesEnabled(navigator.cookieEnabled || acceptsCookies()),
      // Pages and guards need a login state before `Session` has started and identified the customer.
      new SetLoginState(hasToken ? 'login_loading' : 'no_login'),
    );
    void this.saveDeviceId();
    void supportsWebp().then(isSupported => this.state.dispatch(new SetWebp(isSupported)));
  }

  /**
   * Removes the token of a table's account once the guest has left the table. Keeps the token if the app starts with
   * the orders page, which needs it to show the guest's order.
   */
  private forgetTableAccount() {
    const hasTable = this.localStorage.read('deliveryMethodAddress')?.dineIn;
    if (!hasTable && !location.hash.startsWith('#/orders')) this.sessionStorage.remove('tableAccount');
  }

  private async saveDeviceId() {
    this.state.dispatch(new SetDeviceID(nativePlatform() ? await phoneId() : this.browserId()));
  }

  private browserId() {
    const id = this.localStorage.read('browser_device_id') ?? uuid();
    this.localStorage.write('browser_device_id', id);
    return id;
  }
}

function acceptsCookies() {
  document.cookie = 'testcookie';
  return document.cookie.includes('testcookie');
}
