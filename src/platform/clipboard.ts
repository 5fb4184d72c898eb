import { nativePlatform } from './native-platform';

/** Rejects where the browser does not allow it. */
export async function copyText(text: string) {
  if (!nativePlatform()) return navigator.clipboard.writeText(text);
  const { Clipboard } = await import('@capacitor/clipboard');
  await Clipboard.write({ string: text });
}
