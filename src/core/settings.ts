/**
 * Every setting of a deployment with the value that holds until `settings.json` gives another one.
 * An empty address switches the service behind it off. Base addresses end without a slash, `rootDir` with one.
 */
const defaults = {
  /** Configurations, store lists, themes, animations. */
  staticDataBaseUrl: '',
  /** Catalogs and product details. */
  catalogBaseUrl: '',
  /** The operations; the stage is appended. */
  apiBaseUrl: '',
  /** Tells whether a store takes orders now; complete as it is. */
  storeOnlineCheckUrl: '',
  /** Channel of everybody, "wss://…"; the stage is appended. */
  qvsocketUrl: '',
  /** Channel of a signed-in customer. */
  qvusersUrl: '',
  /** Collector of the usage messages. */
  usageMessagesUrl: '',
  /** Payment pages of all groups; empty: each group's own domain. */
  paymentPagesUrl: '',

  /** Image host. */
  rootDir: '',
  /** A small WebP picture: browsers that can show it get their pictures as WebP. */
  webpProbeUrl: '',
  /** Pictures of fixed delivery points. */
  fixedAddressImagesUrl: '',
  /** Pictures of info messages. */
  infoMessageImagesUrl: '',
  /** Pictures of campaigns, coupon rules, rewards and contest gifts. */
  loyaltyImagesUrl: '',
  /** Pictures that customers gave themselves. */
  profileImagesUrl: '',
  /** The customers' member cards. */
  memberCardImagesUrl: '',
  /** Pictures of a store's tables, staff and rooms. */
  storeImagesUrl: '',
  /** Stands for a customer or a staff member without a picture. */
  defaultAvatarUrl: '',

  /** Web script of the deep links. */
  linkScriptUrl: '',
  /**
   * Web script of the push messages, version 15: `https://cdn.onesignal.com/sdks/OneSignalSDK.js`. Put its worker file
   * into `public/`, beside `settings.json`.
   */
  pushScriptUrl: '',
  /** Scripts of the advertising pixels that groups may name. */
  facebookPixelUrl: '',
  tikTokPixelUrl: '',
  /** Script of the map library; empty: its maker's. */
  mapScriptUrl: '',
  /** The demo's module that verifies mobile numbers; deployments leave this empty and use Firebase. */
  phoneVerificationUrl: '',
  /** Page that shows a place on the map. */
  mapSearchUrl: '',
  /** Page that shows the way between two places; their positions are appended to its address. */
  mapDirectionsUrl: '',

  /** Hosts under this domain show the group named by their first label, in developer mode. */
  previewDomain: '',
  /** Group by bundle identifier, for phone apps published under the group's own account. */
  clientBuilds: {} as Partial<Record<string, string>>,
  /** Group shown on localhost and on bare IP addresses. */
  localGroup: 'pondic',

  /** Groups whose bundles lose an option that turns out to be inactive; elsewhere it stays, greyed out. */
  groupsWithoutInactiveOptions: ['sorvel', 'tessolt'],

  /** Mobile numbers that see the catalog entries in development. */
  developerMobiles: [] as string[],
  /** Mobile number that sees the affiliate page before it is opened to all. */
  affiliateTester: '',
  /** Mobile number that may change its profile picture. */
  profileImageTester: '',

  /** Web site behind "Powered by". */
  makerSiteUrl: '',
  /** Its name as shown. */
  makerSiteName: '',
  /** Web site of the point-of-sale product, credited in the reservation mode. */
  posSiteUrl: '',
  /** Terms of the prize draws. */
  contestTermsUrl: '',
  /** Shown for a store without an address of its own. */
  supportEmail: '',

  /** Throws an error when code changes the state in place; for development, the demo and the browser tests. */
  frozen: false,
};

export type Settings = typeof defaults;

let current: Settings | undefined;

/** The deployment's settings; `main.ts` has read them before anything else runs. */
export function settings(): Settings {
  if (!current) throw new Error('settings() was called before the settings were loaded');
  return current;
}

/** Where a file of the servers lies. */
export const fileUrl = (host: 'staticDataBaseUrl' | 'catalogBaseUrl', ...path: string[]) =>
  `${[settings()[host], ...path.map(encodeURIComponent)].join('/')}.json`;

export function useSettings(values: Partial<Settings>): Settings {
  const unknown = Object.keys(values).filter(name => !(name in defaults));
  if (unknown.length) console.warn(`settings.json has unknown settings: ${unknown.join(', ')}`);
  return (current = { ...defaults, ...values });
}
