import type { FetchLatestBundleResult } from '@capawesome/capacitor-live-update';

/** A newer bundle of the app's pages than the one that runs. */
export type Update = FetchLatestBundleResult & { bundleId: string };

const plugin = () => import('@capawesome/capacitor-live-update');

/** Tells the phone that this bundle works; it takes back one that doesn't say so by the next start. */
export async function confirmBundle() {
  const { LiveUpdate } = await plugin();
  await LiveUpdate.ready();
}

/**
 * The newest bundle of the channel, unless it runs already or has failed to start on this phone. Phone apps that were
 * built without an update service have none.
 */
export async function findUpdate(channel: string): Promise<Update | null> {
  const { LiveUpdate } = await plugin();
  if (!(await LiveUpdate.getConfig()).appId) return null;
  await LiveUpdate.setChannel({ channel });
  const latest = await LiveUpdate.fetchLatestBundle({ channel });
  const { bundleId } = latest;
  if (!bundleId || bundleId === (await LiveUpdate.getCurrentBundle()).bundleId) return null;
  const failed = (await LiveUpdate.getBlockedBundles()).bundleIds;
  return failed.includes(bundleId) ? null : { ...latest, bundleId };
}

/** Reports percents from 0 to 100. */
export async function downloadUpdate({ downloadUrl, ...bundle }: Update, report: (progress: number) => void) {
  const { LiveUpdate } = await plugin();
  const { bundleIds } = await LiveUpdate.getDownloadedBundles();
  // The app may have been closed between download and restart.
  if (bundleIds.includes(bundle.bundleId)) return report(100);
  const listener = await LiveUpdate.addListener('downloadBundleProgress', ({ bundleId, progress }) => {
    if (bundleId === bundle.bundleId) report(progress * 100);
  });
  try {
    await LiveUpdate.downloadBundle({ ...bundle, url: downloadUrl ?? '' });
  } finally {
    await listener.remove();
  }
}

export async function unpackUpdate({ bundleId }: Update) {
  const { LiveUpdate } = await plugin();
  await LiveUpdate.setNextBundle({ bundleId });
}

/** Starts the app afresh on the bundle unpacked last. */
export async function restartOnUpdate() {
  const { LiveUpdate } = await plugin();
  await LiveUpdate.reload();
}
