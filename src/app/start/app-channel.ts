import { development, production } from '../../core/channels';

const former: Partial<Record<string, string>> = {
  Production: production,
  Travo: production,
  Development: development,
  mastertravo: development,
};

/** The channel that a device has saved, under its present name; unknown ones become the production channel. */
export const channelOf = (saved: string | null) =>
  (former[saved ?? ''] ?? saved) === development ? development : production;
