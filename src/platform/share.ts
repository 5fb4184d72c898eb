import { registerPlugin } from '@capacitor/core';

interface SharePlugin {
  share(content: { title: string; text: string; url?: string }): Promise<unknown>;
}

/** Browsers need none, so this is all of it that the app's bundle has to know. */
const Share = registerPlugin<SharePlugin>('Share');

/** Opens the phone's share sheet. A customer who leaves it has changed their mind, which is no failure. */
export const shareText: SharePlugin['share'] = content => Share.share(content).catch(() => undefined);
