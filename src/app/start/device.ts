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
import { showsWebp } from '../../platform/webp';

/** Tells the state on what the app runs, and whether somebody is signed in there. */
@Injectable({ providedIn: 'root' })
export class Device {
  private readonly state = injectState();
  private readonly store = inject(LocalStorage);
  private readonly window = inject(SessionStorage);

  /** Takes the version of the phone app, if it runs in one. */
  detect(version?: string) {
    const app = nativePlatform();
    const android = runsOn('android');
    const iOS = runsOn('ios');
    this.forgetTable();
    const signedIn = this.store.read('qv_token') || this.window.read('tableAccount');
    this.state.dispatch(
      new SetAndroidPlatform(android),
      new SetIOSPlatform(iOS),
      new SetBrowserPlatform(!app || !matchMedia('(any-pointer: coarse)').matches),
      new SetAndroidMobilePlatform(Boolean(app) && android),
      new SetIOSMobilePlatform(Boolean(app) && iOS),
      new SetVersionNumber(version ?? null),
      new SetSessionID(uuid()),
      new SetRootDir(settings().rootDir),
      new SetCookiesEnabled(navigator.cookieEnabled || takesCookie()),
      // Pages and their guards ask before the session has started; it finds out whose the token is.
      new SetLoginState(signedIn ? 'login_loading' : 'no_login'),
    );
    void this.identify();
    void showsWebp().then(shown => this.state.dispatch(new SetWebp(shown)));
  }

  /** The account of a table ends with the table. Only to their order its guests come back without one. */
  private forgetTable() {
    const atTable = this.store.read('deliveryMethodAddress')?.dineIn;
    if (!atTable && !location.hash.startsWith('#/orders')) this.window.remove('tableAccount');
  }

  private async identify() {
    this.state.dispatch(new SetDeviceID(nativePlatform() ? await phoneId() : this.browserId()));
  }

  private browserId() {
    const id = this.store.read('browser_device_id') ?? uuid();
    this.store.write('browser_device_id', id);
    return id;
  }
}

function takesCookie() {
  document.cookie = 'testcookie';
  return document.cookie.includes('testcookie');
}
