import { registerPlugin } from '@capacitor/core';

interface SharePlugin {
  share(content: { title: string; text: string; url?: string }): Promise<unknown>;
}

/** Registers the plugin here, because importing its package would also load code for browsers that isn't needed. */
const Share = registerPlugin<SharePlugin>('Share');

/** Opens the phone's share sheet. Closing it without sharing is no error. */
export const shareText: SharePlugin['share'] = content => Share.share(content).catch(() => undefined);
