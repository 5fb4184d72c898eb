import type { OneSignalMessage } from '../core/records/channel';
import type { GroupApp } from '../core/records/group';
import { settings } from '../core/settings';
import { nativePlatform } from './native-platform';

export interface PushDevice {
  pushToken: string;
  /** Id of the device's push subscription, not of a customer. */
  userId: string;
}

/** Service that sends push messages to this device, even while the app is closed. */
export interface PushService {
  askPermission(): Promise<void>;
  /** Saves the tags by which the group selects recipients. Resolves with null while push messages aren't allowed. */
  register(tags: Record<string, string>): Promise<PushDevice | null>;
}

/**
 * Starts the push service. Resolves with null if the group has no `oneSignalAppId`. Phone apps also need the group's
 * `branch_key` and `social_links`.
 */
export async function startPush(group: GroupApp | null, onTap: (message: OneSignalMessage) => void) {
  const { oneSignalAppId, branch_key, social_links, safari_web_id } = group ?? {};
  if (!oneSignalAppId) return null;
  if (!nativePlatform())
    return settings().pushScriptUrl ? (await import('./push-web')).startWebPush(oneSignalAppId, safari_web_id) : null;
  return branch_key && social_links ? (await import('./push-phone')).startPhonePush(oneSignalAppId, onTap) : null;
}
