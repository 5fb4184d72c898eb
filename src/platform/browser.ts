import { settings } from '../core/settings';
import { nativePlatform, nativeEvent } from './native-platform';
import type { LatLng } from './position';

const webSchemes = ['http:', 'https:'];

/**
 * Returns the full URL if its scheme is allowed, else null. A URL without a scheme gets `https://`, because some URLs
 * in the configurations have none.
 */
export function safeUrl(url: string | null | undefined, schemes = webSchemes) {
  const absoluteUrl = url && !/^[a-z][a-z.+-]*:/i.test(url) ? `https://${url}` : url;
  try {
    const { protocol, href } = new URL(absoluteUrl ?? '');
    return schemes.includes(protocol) ? href : null;
  } catch {
    return null;
  }
}

/** `market:` and `itms-apps:` (or `itms-appss:`) open the app stores. */
const appSchemes = ['mailto:', 'tel:', 'market:', 'itms-apps:', 'itms-appss:'];

/** Opens a URL in a new tab. Returns false if the browser opens none, as browsers within other apps do. */
function openTab(url: string): boolean {
  // Removes `opener` afterwards, because with "noopener" `window.open()` would always return null.
  const newWindow = window.open(url, '_blank');
  if (newWindow) newWindow.opener = null;
  return !!newWindow;
}

/**
 * Opens a URL in a new tab, or in place of the app if the browser opens no tabs. In the phone app, the system opens a
 * suitable app instead.
 */
export function openExternalUrl(rawUrl: string | null | undefined) {
  const url = safeUrl(rawUrl, [...webSchemes, ...appSchemes]);
  if (!url) return;
  if (nativePlatform()) window.open(url, '_blank', 'noopener');
  else if (!openTab(url)) location.assign(url);
}

/** Makes links with `target="_blank"` work in browsers that open no tabs, where a tap on them would do nothing. */
export function handleExternalLinks() {
  document.addEventListener('click', event => {
    const link = (event.target as Element).closest<HTMLAnchorElement>('[target="_blank"][href]');
    const url = safeUrl(link?.href);
    if (!url) return;
    event.preventDefault();
    openExternalUrl(url);
  });
}

/** Shows a position on a map outside the app. */
export const openOnMap = ({ lat, lng }: LatLng) =>
  openExternalUrl(settings().mapSearchUrl && `${settings().mapSearchUrl}?api=1&query=${lat},${lng}`);

/** Shows the route between two positions on a map outside the app. */
export const openDirections = (...positions: [from: LatLng, to: LatLng]) =>
  openExternalUrl(settings().mapDirectionsUrl + positions.map(({ lat, lng }) => `${lat},${lng}`).join('/'));

/**
 * Opens a page in a new tab, or in the in-app browser of the phone app. Resolves with false if the page did not open.
 * Call this directly when the customer taps: Safari always blocks tabs that open later, and other browsers may do so.
 * If the browser opens no tabs, the page opens in place of the app, unless `onlyInTab` is set.
 */
export async function openInAppPage(rawUrl: string, { onlyInTab = false } = {}): Promise<boolean> {
  const url = safeUrl(rawUrl);
  if (!url) return false;
  if (!nativePlatform()) {
    const isOpen = openTab(url);
    if (!isOpen && !onlyInTab) location.assign(url);
    return isOpen;
  }
  const { InAppBrowser, DefaultSystemBrowserOptions, iOSViewStyle } = await import('@capacitor/inappbrowser');
  const { android, iOS } = DefaultSystemBrowserOptions;
  // A full-screen page would pause the app on iPhones, so that the app couldn't close the page after the payment.
  const options = { android, iOS: { ...iOS, viewStyle: iOSViewStyle.PAGE_SHEET } };
  try {
    await InAppBrowser.openInSystemBrowser({ url, options });
  } catch {
    // Some Android phones have no browser that can open inside an app.
    await InAppBrowser.openInExternalBrowser({ url });
  }
  return true;
}

/**
 * Emits when the customer closes the in-app browser. On iPhones, this is the only event when the customer returns to
 * the app.
 */
export const inAppPageClosed = nativeEvent<void>(async emit => {
  const { InAppBrowser } = await import('@capacitor/inappbrowser');
  return InAppBrowser.addListener('browserClosed', emit);
});

/** Closes the in-app browser, unless the customer has already closed it. */
export async function closeInAppPage() {
  if (!nativePlatform()) return;
  const { InAppBrowser } = await import('@capacitor/inappbrowser');
  await InAppBrowser.close().catch(() => undefined);
}
