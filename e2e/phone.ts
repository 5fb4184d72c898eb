import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { iOSViewStyle } from '@capacitor/inappbrowser';
import type { Page } from '@playwright/test';
import config from '../capacitor.config';
import { qr } from '../demo/pictures/qr';
import { test as base, expect } from './fixture';

/** Script that Capacitor's native part injects into the page. */
const nativeBridge = readFileSync(
  join(import.meta.dirname, '../node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js'),
  'utf8',
);

type System = 'android' | 'ios';
// The options of each method have a type of their own.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Plugins = Record<string, Record<string, (options: any) => unknown>>;

interface PluginCall {
  callbackId: string;
  pluginId: string;
  methodName: string;
  options: { eventName?: string; callbackId?: string };
}

const userAgents: Record<System, string> = {
  android:
    'Mozilla/5.0 (Linux; Android 15; Pixel 9) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0.0.0 Mobile Safari/537.36',
  ios: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148',
};

/** Ignores the error of an event that can't reach the app, because the test has ended and its page is closed. */
const ignoreError = () => undefined;

/** Simulated phone: the page behaves as in the phone app, and this class implements the native plugins. */
export class Phone {
  /** Plugin calls of the app, as "Plugin.method". */
  readonly calls: string[] = [];
  /** Ids of live updates: the service's latest one, the running one, and the one for the next start. */
  readonly bundles = { latest: null as string | null, running: null as string | null, next: null as string | null };

  /** GPS position; `accuracy` is in metres. */
  position = { latitude: 37.9755, longitude: 23.7348, accuracy: 10 };

  /** Simulated methods of the plugins. Tests may replace a method. If the method throws, the app's call fails. */
  readonly plugins: Plugins = {
    App: {
      getInfo: () => ({ id: 'eu.velmora.pondic', name: 'Pondic', build: '1', version: '3.4.1' }),
      exitApp: () => undefined,
    },
    Device: { getId: () => ({ identifier: 'phone-1' }) },
    SplashScreen: { hide: () => undefined },
    SystemBars: { hide: () => undefined, setStyle: () => undefined },
    EdgeToEdge: { setBackgroundColor: () => undefined },
    Keyboard: {},
    Geolocation: {
      getCurrentPosition: ({ timeout }) => {
        const minTimeout = this.system === 'ios' ? 10_000 : 3000;
        if (timeout < minTimeout) throw Object.assign(new Error('Timeout'), { code: 'OS-PLUG-GLOC-0010' });
        return { coords: this.position };
      },
    },
    BranchDeepLinks: {
      handleUrl: ({ branch }) => {
        void this.emitLink(branch);
        // On Android, the promise of `handleUrl()` never resolves.
        return this.system === 'android' ? new Promise(() => {}) : undefined;
      },
    },
    Clipboard: { write: () => undefined },
    Share: { share: () => ({}) },
    InAppReview: { requestReview: () => undefined },
    InAppBrowser: {
      openInSystemBrowser: ({ options }) => {
        this.isInAppBrowserOpen = true;
        // iPhones suspend the app while a full-screen page covers it.
        this.isAppAsleep = this.system === 'ios' && options.iOS.viewStyle === iOSViewStyle.FULL_SCREEN;
        if (this.system === 'android') this.emitNow('App', 'pause').catch(ignoreError);
      },
      openInExternalBrowser: () => undefined,
      close: () => {
        if (!this.isInAppBrowserOpen) throw new Error("There's no browser view to close.");
        if (this.isAppAsleep) return;
        this.isInAppBrowserOpen = false;
        if (this.system === 'android') this.returnToApp().catch(ignoreError);
      },
    },
    FirebaseAuthentication: {
      setLanguageCode: () => undefined,
      signInWithPhoneNumber: () => {
        const { providers = [] } = config.plugins?.['FirebaseAuthentication'] ?? {};
        if (!providers.includes('phone')) throw new Error('Phone sign-in provider is not enabled.');
      },
      confirmVerificationCode: () => ({}),
      getIdToken: () => ({ token: 'proof' }),
      signOut: () => undefined,
    },
    OneSignalCapacitor: {
      initialize: () => undefined,
      addTags: () => undefined,
      getPushSubscriptionId: () => ({ id: 'subscription' }),
      getPushSubscriptionToken: () => ({ token: 'push-token' }),
    },
    LiveUpdate: {
      ready: () => ({}),
      getConfig: () => ({ appId: 'updates', autoUpdateStrategy: 'none' }),
      setChannel: () => undefined,
      fetchLatestBundle: () => ({ bundleId: this.bundles.latest, downloadUrl: 'https://updates.example/bundle.zip' }),
      getCurrentBundle: () => ({ bundleId: this.bundles.running }),
      getNextBundle: () => ({ bundleId: this.bundles.next }),
      getBlockedBundles: () => ({ bundleIds: [] }),
      getDownloadedBundles: () => ({ bundleIds: [] }),
      downloadBundle: () => undefined,
      setNextBundle: ({ bundleId }) => void (this.bundles.next = bundleId),
      reload: () => {
        this.bundles.running = this.bundles.next;
        void this.page.reload();
      },
    },
  };

  /** True while `InAppBrowser` covers the app with a page. */
  isInAppBrowserOpen = false;
  private isAppAsleep = false;

  private listeners: PluginCall[] = [];

  constructor(
    private readonly page: Page,
    private readonly system: System,
  ) {}

  /** Adds the plugins to the page; call it before the page opens. */
  async install() {
    await this.page.exposeFunction('callPhone', (call: PluginCall) => this.handleCall(call));
    const pluginHeaders = Object.entries(this.plugins).map(([name, plugin]) => ({
      name,
      methods: [
        ...Object.keys(plugin).map(method => ({ name: method, rtype: 'promise' })),
        { name: 'addListener', rtype: 'callback' },
        { name: 'removeListener' },
        { name: 'removeAllListeners', rtype: 'promise' },
      ],
    }));
    await this.page.addInitScript(`
      window.Capacitor = { Plugins: {}, PluginHeaders: ${JSON.stringify(pluginHeaders)} };
      const postMessage = call => callPhone(typeof call === 'string' ? JSON.parse(call) : call)
        .then(result => result && Capacitor.fromNative(result));
      ${this.system === 'android' ? 'window.androidBridge = { postMessage }' : 'window.webkit = { messageHandlers: { bridge: { postMessage } } }'};
      ${nativeBridge}
      Capacitor.Plugins.App = { addListener: (name, run) => Capacitor.addListener('App', name, run) };
    `);
  }

  /** Emits an event of a plugin as soon as the app listens for it. */
  async emit(plugin: string, event: string, data: object = {}) {
    await expect.poll(() => this.listenersOf(plugin, event).length).toBeGreaterThan(0);
    await this.emitNow(plugin, event, data);
  }

  /** Opens a deep link in the app. The query of `url` contains the link's data. */
  async openLink(url: string) {
    if (this.system === 'ios') await this.emit('App', 'appUrlOpen', { url });
    else await this.emitLink(url);
  }

  /** Closes the page of `InAppBrowser`, as the customer or the bank's app does. */
  async closeInAppBrowser() {
    await expect.poll(() => this.isInAppBrowserOpen).toBe(true);
    this.isInAppBrowserOpen = false;
    await this.returnToApp();
  }

  /** Shows a QR code to the phone's camera. */
  async showToCamera(code: string) {
    await this.page.evaluate(async picture => {
      const image = Object.assign(new Image(), { src: `data:image/svg+xml,${encodeURIComponent(picture)}` });
      await image.decode();
      const canvas = Object.assign(document.createElement('canvas'), { width: 720, height: 1280 });
      setInterval(() => canvas.getContext('2d')!.drawImage(image, 120, 400, 480, 480), 100);
      navigator.mediaDevices.getUserMedia = async () => canvas.captureStream();
    }, qr(code));
  }

  async pressBack() {
    await this.page.evaluate(() =>
      (window as unknown as NativePage).Capacitor.triggerEvent('backbutton', 'document', {}),
    );
  }

  private emitLink(url: string) {
    return this.emit('BranchDeepLinks', 'init', { referringParams: Object.fromEntries(new URL(url).searchParams) });
  }

  private async returnToApp() {
    if (this.system === 'android') await this.emitNow('App', 'resume');
    await this.emitNow('InAppBrowser', 'browserClosed');
  }

  private listenersOf(plugin: string, event: string) {
    return this.listeners.filter(({ pluginId, options }) => pluginId === plugin && options.eventName === event);
  }

  /** Emits an event of a plugin to its current listeners. */
  private emitNow(plugin: string, event: string, data: object = {}) {
    return this.page.evaluate(
      results => results.forEach(result => (window as unknown as NativePage).Capacitor.fromNative(result)),
      this.listenersOf(plugin, event).map(({ callbackId }) => ({
        callbackId,
        pluginId: plugin,
        success: true,
        save: true,
        data,
      })),
    );
  }

  private async handleCall(call: PluginCall) {
    const { callbackId, pluginId, methodName, options } = call;
    if (methodName === 'addListener') return void this.listeners.push(call);
    if (methodName === 'removeListener') {
      this.listeners = this.listeners.filter(listener => listener.callbackId !== options.callbackId);
      return undefined;
    }
    if (methodName === 'removeAllListeners') {
      this.listeners = this.listeners.filter(listener => listener.pluginId !== pluginId);
      return { callbackId, pluginId, success: true };
    }
    this.calls.push(`${pluginId}.${methodName}`);
    try {
      return { callbackId, pluginId, success: true, data: await this.plugins[pluginId][methodName](options) };
    } catch (error) {
      return { callbackId, pluginId, success: false, error: { message: String(error), ...(error as object) } };
    }
  }
}

interface NativePage {
  Capacitor: {
    fromNative(result: object): void;
    triggerEvent(name: string, target: string, data: object): void;
  };
}

/** Extends the `test` of `fixture.ts`: the page runs in the phone app. */
export const test = base.extend<{ system: System; phone: Phone }>({
  system: ['android', { option: true }],
  userAgent: ({ system }, use) => use(userAgents[system]),
  viewport: { width: 390, height: 800 },
  hasTouch: true,
  isMobile: true,
  phone: [
    async ({ page, system }, use) => {
      const phone = new Phone(page, system);
      await phone.install();
      await use(phone);
    },
    { auto: true },
  ],
});

export { expect };
