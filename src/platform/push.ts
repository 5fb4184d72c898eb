import type { OneSignalMessage } from '../core/records/channel';
import type { GroupApp } from '../core/records/group';
import { settings } from '../core/settings';
import { nativePlatform } from './native-platform';

/** How the service reaches a device. */
export interface PushDevice {
  pushToken: string;
  userId: string;
}

/** Sends messages to this device, also while the app is closed. */
export interface PushService {
  askPermission(): Promise<void>;
  /** By the tags, the group chooses whom to write to. Answers with nothing while the device may not be written to. */
  register(tags: Record<string, string>): Promise<PushDevice | null>;
}

/** Null where the group has none. On phones, it comes with the group's links. */
export async function startPush(group: GroupApp | null, tapped: (message: OneSignalMessage) => void) {
  const { oneSignalAppId, branch_key, social_links, safari_web_id } = group ?? {};
  if (!oneSignalAppId) return null;
  if (!nativePlatform())
    return settings().pushScriptUrl ? (await import('./push-web')).pushWeb(oneSignalAppId, safari_web_id) : null;
  return branch_key && social_links ? (await import('./push-phone')).pushPhone(oneSignalAppId, tapped) : null;
}
