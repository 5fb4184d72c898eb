import OneSignal from '@onesignal/capacitor-plugin';
import type { OneSignalMessage } from '../core/records/channel';
import type { PushService } from './push';

export async function pushPhone(appId: string, tapped: (message: OneSignalMessage) => void): Promise<PushService> {
  const { Notifications, User } = OneSignal;
  await OneSignal.initialize(appId);
  Notifications.addEventListener('click', ({ notification: { title, body, additionalData } }) =>
    tapped({ title, body, additionalData }),
  );
  return {
    async askPermission() {
      if (await Notifications.requestPermission()) await User.pushSubscription.optIn();
      else await User.pushSubscription.optOut();
    },
    async register(tags) {
      await User.addTags(tags);
      const userId = await User.pushSubscription.getIdAsync();
      const pushToken = await User.pushSubscription.getTokenAsync();
      return userId && pushToken ? { userId, pushToken } : null;
    },
  };
}
