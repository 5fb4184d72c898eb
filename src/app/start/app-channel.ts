import { developmentChannel, productionChannel } from '../../core/live-update-channels';

const formerNames: Partial<Record<string, string>> = {
  Production: productionChannel,
  Travo: productionChannel,
  Development: developmentChannel,
  mastertravo: developmentChannel,
};

/** The channel that a device has saved, under its present name; unknown ones become the production channel. */
export const channelOf = (saved: string | null) =>
  (formerNames[saved ?? ''] ?? saved) === developmentChannel ? developmentChannel : productionChannel;
