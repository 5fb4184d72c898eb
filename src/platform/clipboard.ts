import { nativePlatform } from './native-platform';

/** Copies the text; rejects if the browser doesn't allow it. */
export async function copyText(text: string) {
  if (!nativePlatform()) return navigator.clipboard.writeText(text);
  const { Clipboard } = await import('@capacitor/clipboard');
  await Clipboard.write({ string: text });
}
