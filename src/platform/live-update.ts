import type { FetchLatestBundleResult } from '@capawesome/capacitor-live-update';

/** A newer bundle than the running one. */
export type Update = FetchLatestBundleResult & { bundleId: string };

const loadPlugin = () => import('@capawesome/capacitor-live-update');

/** Confirms that the running bundle works. Otherwise the phone returns to the former one at the next start. */
export async function confirmBundle() {
  const { LiveUpdate } = await loadPlugin();
  await LiveUpdate.ready();
}

/**
 * Returns the newest bundle of the channel; null if it is running already or is set for the next start, if it has
 * failed to start on this phone, or if the app was built without an update service.
 */
export async function findUpdate(channel: string): Promise<Update | null> {
  const { LiveUpdate } = await loadPlugin();
  if (!(await LiveUpdate.getConfig()).appId) return null;
  await LiveUpdate.setChannel({ channel });
  const latestBundle = await LiveUpdate.fetchLatestBundle({ channel });
  const { bundleId } = latestBundle;
  if (!bundleId || bundleId === (await LiveUpdate.getCurrentBundle()).bundleId) return null;
  if (bundleId === (await LiveUpdate.getNextBundle()).bundleId) return null;
  const blockedBundleIds = (await LiveUpdate.getBlockedBundles()).bundleIds;
  return blockedBundleIds.includes(bundleId) ? null : { ...latestBundle, bundleId };
}

/** Downloads the bundle and reports the progress from 0 to 100. */
export async function downloadUpdate({ downloadUrl, ...bundle }: Update, reportProgress: (progress: number) => void) {
  const { LiveUpdate } = await loadPlugin();
  const { bundleIds } = await LiveUpdate.getDownloadedBundles();
  // The bundle is already there if the app was closed after the download, but before the restart.
  if (bundleIds.includes(bundle.bundleId)) return reportProgress(100);
  const listener = await LiveUpdate.addListener('downloadBundleProgress', ({ bundleId, progress }) => {
    if (bundleId === bundle.bundleId) reportProgress(progress * 100);
  });
  try {
    await LiveUpdate.downloadBundle({ ...bundle, url: downloadUrl ?? '' });
  } finally {
    await listener.remove();
  }
}

export async function unpackUpdate({ bundleId }: Update) {
  const { LiveUpdate } = await loadPlugin();
  await LiveUpdate.setNextBundle({ bundleId });
}

/** Restarts the app with the update that `unpackUpdate` has prepared. */
export async function restartOnUpdate() {
  const { LiveUpdate } = await loadPlugin();
  await LiveUpdate.reload();
}
