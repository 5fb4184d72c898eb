import OneSignal from '@onesignal/capacitor-plugin';
import type { OneSignalMessage } from '../core/records/channel';
import type { PushService } from './push';

export async function startPhonePush(appId: string, onTap: (message: OneSignalMessage) => void): Promise<PushService> {
  const { Notifications, User } = OneSignal;
  await OneSignal.initialize(appId);
  Notifications.addEventListener('click', ({ notification: { title, body, additionalData } }) =>
    onTap({ title, body, additionalData }),
  );
  return {
    async askPermission() {
      if (await Notifications.requestPermission()) await User.pushSubscription.optIn();
      else await User.pushSubscription.optOut();
    },
    async register(tags) {
      await User.addTags(tags);
      const subscriptionId = await User.pushSubscription.getIdAsync();
      const pushToken = await User.pushSubscription.getTokenAsync();
      return subscriptionId && pushToken ? { userId: subscriptionId, pushToken } : null;
    },
  };
}
