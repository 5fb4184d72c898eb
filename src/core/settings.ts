/** What one deployment sets: addresses and keys. An empty text switches the service behind it off. */
export interface Settings {
  /** Static data host: configurations, store lists, themes, animations. */
  staticDataBaseUrl: string;
  catalogBaseUrl: string;
  apiBaseUrl: string;
  storeOnlineCheckUrl: string;
  /** Image host. */
  rootDir: string;
  /** Refuses every change of the state in place; for development and demo. */
  frozen?: boolean;
}

let current: Settings | undefined;

/** The deployment's settings; `main.ts` has read them before anything else runs. */
export function settings(): Settings {
  if (!current) throw new Error('The settings are read before the app starts');
  return current;
}

export const useSettings = (values: Settings) => (current = values);
