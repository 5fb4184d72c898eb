import { developmentChannel, productionChannel } from '../../core/live-update-channels';

const formerNames: Partial<Record<string, string>> = {
  Production: productionChannel,
  Travo: productionChannel,
  Development: developmentChannel,
  mastertravo: developmentChannel,
};

/** Returns the current name of a saved channel. Unknown names become the production channel. */
export const channelOf = (savedChannel: string | null) =>
  (formerNames[savedChannel ?? ''] ?? savedChannel) === developmentChannel ? developmentChannel : productionChannel;
