/**
 * Default values of all settings in `settings.json`. An empty URL disables the feature that needs it. Base URLs have no
 * slash at the end, except `rootDir`.
 */
const defaults = {
  /** Base URL of configurations, store lists, themes and animations. */
  staticDataBaseUrl: '',
  /** Base URL of catalogs and product details. */
  catalogBaseUrl: '',
  /** Base URL of the API's operations. The app appends the production or development stage. */
  apiBaseUrl: '',
  /** Complete URL of the service that tells whether a store takes orders now. */
  storeOnlineCheckUrl: '',
  /** WebSocket URL for guests, "wss://…". The app appends the production or development stage. */
  qvsocketUrl: '',
  /** WebSocket URL for signed-in customers. The app appends the production or development stage. */
  qvusersUrl: '',
  /**
   * URL of the Amazon SQS queue for usage statistics. The app doesn't sign its requests, so the queue needs a policy that
   * lets anyone send messages, but not read them, and no server-side encryption, which new queues have by default.
   */
  usageMessagesUrl: '',
  /** Base URL of the payment pages. If it is empty, each group's own domain is used. */
  paymentPagesUrl: '',

  /** Base URL of the image host. */
  rootDir: '',
  /** URL of a small WebP picture. Browsers that can display it get all pictures as WebP. */
  webpProbeUrl: '',
  /** Pictures of fixed delivery points. */
  fixedAddressImagesUrl: '',
  /** Pictures of info messages. */
  infoMessageImagesUrl: '',
  /** Pictures of campaigns, coupon rules, rewards and contest gifts. */
  loyaltyImagesUrl: '',
  /** Profile pictures of customers. */
  profileImagesUrl: '',
  /** Pictures of the codes on member cards. */
  memberCardImagesUrl: '',
  /** Pictures of stores in booking apps. */
  storeImagesUrl: '',
  /** Pictures of a store's staff and tables. If one of these settings is missing, `storeImagesUrl` is used. */
  staffImagesUrl: '',
  tableImagesUrl: '',
  /** Picture for customers and staff members without one. If it is empty, a silhouette is shown. */
  defaultAvatarUrl: '',

  /** Script for deep links in browsers: `https://cdn.branch.io/branch-latest.min.js`. */
  linkScriptUrl: '',
  /**
   * Script for push messages in browsers, version 15: `https://cdn.onesignal.com/sdks/OneSignalSDK.js`. Put its worker
   * file into `public/`, beside `settings.json`.
   */
  pushScriptUrl: '',
  /**
   * Scripts of the advertising pixels that groups can enable: `https://connect.facebook.net/en_US/fbevents.js` and
   * `https://analytics.tiktok.com/i18n/pixel/events.js`.
   */
  facebookPixelUrl: '',
  tikTokPixelUrl: '',
  /** Script of the map library. If it is empty, the vendor's script is used. */
  mapScriptUrl: '',
  /** Module of the demo that verifies mobile numbers. Deployments leave this empty and use Firebase. */
  phoneVerificationUrl: '',
  /** Page that shows a position on a map; the app appends `?api=1&query=` and the position. */
  mapSearchUrl: 'https://www.google.com/maps/search/',
  /** Page that shows directions between two positions; the app appends both, with a slash between them. */
  mapDirectionsUrl: 'https://www.google.com/maps/dir/',

  /** Domain for previews. Each of its subdomains shows the group of the same name. */
  previewDomain: '',
  /** Groups of phone apps by bundle identifier. Needed if the identifier's second part isn't the group's name. */
  clientBuilds: {} as Partial<Record<string, string>>,
  /** Group shown on localhost and on bare IP addresses. */
  localGroup: 'pondic',

  /** Groups whose product bundles hide inactive options. In other groups, these options are greyed out. */
  groupsWithoutInactiveOptions: ['sorvel', 'tessolt'],

  /** Mobile numbers of customers who see catalog entries that are still in development. */
  developerMobiles: [] as string[],
  /** Mobile number of the tester who sees the affiliate page before other customers do. */
  affiliateTester: '',
  /** Mobile number of the tester who can change the profile picture. Other customers can't. */
  profileImageTester: '',

  /** Website linked from "Powered by". */
  makerSiteUrl: '',
  /** Name of the website after "Powered by". */
  makerSiteName: '',
  /** Website of the point-of-sale product, linked in booking apps. */
  posSiteUrl: '',
  /** Page with the terms of raffles. */
  contestTermsUrl: '',
  /** Email address shown for stores without one of their own. */
  supportEmail: '',

  /** If true, changing the state in place throws an error. For development, the demo and browser tests. */
  frozen: false,
};

export type Settings = typeof defaults;

let loadedSettings: Settings | undefined;

/** Returns the deployment's settings, which `main.ts` loads before anything else runs. */
export function settings(): Settings {
  if (!loadedSettings) throw new Error('settings() was called before the settings were loaded');
  return loadedSettings;
}

export const fileUrl = (host: 'staticDataBaseUrl' | 'catalogBaseUrl', ...path: string[]) =>
  `${[settings()[host], ...path.map(encodeURIComponent)].join('/')}.json`;

export function useSettings(values: Partial<Settings>): Settings {
  const unknownNames = Object.keys(values).filter(name => !(name in defaults));
  if (unknownNames.length) console.warn(`settings.json has unknown settings: ${unknownNames.join(', ')}`);
  const { storeImagesUrl = '' } = values;
  return (loadedSettings = { ...defaults, staffImagesUrl: storeImagesUrl, tableImagesUrl: storeImagesUrl, ...values });
}
