import { Observable } from 'rxjs';
import { nativePlatform, nativeEvent } from './native-platform';

interface WebLinks {
  init(key: string, callback: (error: unknown, result?: { data_parsed?: unknown }) => void): void;
}

/**
 * Emits the data of each deep link that opens the phone app. In browsers, emits only once, for the URL of the page, or
 * fails if the link can't be read.
 */
export const openedLinks = (key: string, scriptUrl: string): Observable<unknown> =>
  nativePlatform() ? phoneLinks : webLink(key, scriptUrl);

const phoneLinks = nativeEvent<unknown>(async emit => {
  // On Android, the plugin itself reads the link that opens the app.
  if (nativePlatform() === 'ios') {
    const { App } = await import('@capacitor/app');
    await App.addListener('appUrlOpen', ({ url }) => void followLink(url));
  }
  const { BranchDeepLinks } = await import('capacitor-branch-deep-links');
  return BranchDeepLinks.addListener('init', ({ referringParams }) => emit(referringParams));
});

const webLink = (key: string, scriptUrl: string) =>
  new Observable<unknown>(observer => {
    const script = Object.assign(document.createElement('script'), { src: scriptUrl, async: true });
    // Content blockers and Safari's private windows block the service. This only matters if the URL contains a link.
    const reportFailure = () => location.search.includes('_branch_match_id') && observer.error();
    script.onerror = reportFailure;
    script.onload = () => {
      // Some content blockers replace the script by an empty one.
      const { branch } = window as { branch?: WebLinks };
      if (!branch) return reportFailure();
      branch.init(key, (_, result) => (result ? observer.next(result.data_parsed) : reportFailure()));
    };
    document.head.append(script);
  });

/** Removes the parameters of a deep link from the URL, so that a reload doesn't open the link again. */
export function removeLinkFromUrl() {
  const url = new URL(location.href);
  for (const name of [...url.searchParams.keys()]) {
    if (name.startsWith('_branch_')) url.searchParams.delete(name);
  }
  history.replaceState(history.state, '', url);
}

/** Handles a deep link in the phone app. `openedLinks` then emits its data. */
export async function followLink(link: string) {
  if (!nativePlatform()) return;
  const { BranchDeepLinks } = await import('capacitor-branch-deep-links');
  await BranchDeepLinks.handleUrl({ branch: link });
}
