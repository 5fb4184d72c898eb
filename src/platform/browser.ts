import { settings } from '../core/settings';
import { nativePlatform, phoneEvent } from './native-platform';
import type { LatLng } from './position';

const webSchemes = ['http:', 'https:'];

/** The address in full if it is one that may be opened, else null. Configured ones may lack their scheme. */
export function safeUrl(url: string | null | undefined, schemes = webSchemes) {
  const absoluteUrl = url && !/^[a-z][a-z.+-]*:/i.test(url) ? `https://${url}` : url;
  try {
    const { protocol, href } = new URL(absoluteUrl ?? '');
    return schemes.includes(protocol) ? href : null;
  } catch {
    return null;
  }
}

/** Opens a link outside the app: in a new tab, on phones in whatever the phone opens it with. */
export function openOutside(address: string | null | undefined) {
  const url = safeUrl(address, [...webSchemes, 'mailto:', 'tel:']);
  // The phone app hands every address that is not its own to the system.
  if (url) window.open(url, '_blank', 'noopener');
}

/** Shows a place on the outside map. */
export const openOnMap = ({ lat, lng }: LatLng) =>
  openOutside(settings().mapSearchUrl && `${settings().mapSearchUrl}?api=1&query=${lat},${lng}`);

/** Shows the way between two places on the outside map. */
export const openDirections = (...positions: [from: LatLng, to: LatLng]) =>
  openOutside(settings().mapDirectionsUrl + positions.map(({ lat, lng }) => `${lat},${lng}`).join('/'));

/**
 * Opens a page above the phone app, which waits behind it; in a browser in a new tab. Resolves with false if the page did
 * not open: browsers may block pages that don't open within a tap, and Safari always does.
 */
export async function openInApp(address: string): Promise<boolean> {
  const url = safeUrl(address);
  if (!url) return false;
  if (!nativePlatform()) {
    // With "noopener" the browser would not tell whether it has opened.
    const newWindow = window.open(url, '_blank');
    if (newWindow) newWindow.opener = null;
    return !!newWindow;
  }
  const { InAppBrowser, DefaultSystemBrowserOptions } = await import('@capacitor/inappbrowser');
  try {
    await InAppBrowser.openInSystemBrowser({ url, options: DefaultSystemBrowserOptions });
  } catch {
    // Some Android phones have no browser that can show a page above an app.
    await InAppBrowser.openInExternalBrowser({ url });
  }
  return true;
}

/** The customer has closed the page over the phone app: on an iPhone nothing else tells that they are back. */
export const closedInApp = phoneEvent<void>(async emit => {
  const { InAppBrowser } = await import('@capacitor/inappbrowser');
  return InAppBrowser.addListener('browserClosed', emit);
});

/** Closes the page over the phone app; the customer may have done so already. */
export async function closeInApp() {
  if (!nativePlatform()) return;
  const { InAppBrowser } = await import('@capacitor/inappbrowser');
  await InAppBrowser.close().catch(() => undefined);
}
