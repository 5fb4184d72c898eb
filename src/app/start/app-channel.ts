/** Bundles of the app for everybody, and those in development, which also talk to the development stage. */
export const production = 'TravoV7';
export const development = 'mastertravov7';

const former: Partial<Record<string, string>> = {
  Production: production,
  Travo: production,
  Development: development,
  mastertravo: development,
};

/** The channel that a device has saved, under its present name; unknown ones become the production channel. */
export const channelOf = (saved: string | null) =>
  (former[saved ?? ''] ?? saved) === development ? development : production;
