import { settings } from '../core/settings';
import type { PushService } from './push';
import { loadScript } from './tracker';

/** Queue of commands. Once the service's script has loaded, it runs them and replaces the queue. */
interface WebPush {
  push(task: [command: string, options: object] | (() => void)): void;
  sendTags(tags: object): void;
  isPushNotificationsEnabled(): Promise<boolean>;
  registerForPushNotifications(): Promise<void>;
  setSubscription(on: boolean): Promise<void>;
  getUserId(): Promise<string | null>;
  getRegistrationId(): Promise<string | null>;
}

const pageWindow = window as { OneSignal?: Pick<WebPush, 'push'> };

export function startWebPush(appId: string, safari_web_id?: string): PushService {
  pageWindow.OneSignal ??= [];
  const options = { path: '/', autoRegister: false, notifyButton: { enable: false } };
  pageWindow.OneSignal.push(['init', { ...options, appId, safari_web_id }]);
  loadScript(settings().pushScriptUrl);

  const scriptLoaded = new Promise<void>(resolve => pageWindow.OneSignal?.push(resolve));
  const sdk = () => pageWindow.OneSignal as WebPush;
  return {
    async askPermission() {
      await scriptLoaded;
      if (await sdk().isPushNotificationsEnabled()) return;
      await sdk().registerForPushNotifications();
      await sdk().setSubscription(true);
    },
    async register(tags) {
      // Developers' browsers are not registered for push messages.
      if (location.hostname === 'localhost') return null;
      await scriptLoaded;
      sdk().sendTags(tags);
      const subscriptionId = await sdk().getUserId();
      const pushToken = await sdk().getRegistrationId();
      return subscriptionId && pushToken ? { userId: subscriptionId, pushToken } : null;
    },
  };
}
