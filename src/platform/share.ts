import { registerPlugin } from '@capacitor/core';

interface SharePlugin {
  share(content: { title: string; text: string; url?: string }): Promise<unknown>;
}

/** Registered here instead of importing the plugin's package, which would also load its code for browsers. */
const Share = registerPlugin<SharePlugin>('Share');

/** Opens the phone's share sheet. Closing it without sharing is no error. */
export const shareText: SharePlugin['share'] = content => Share.share(content).catch(() => undefined);
