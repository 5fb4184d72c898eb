import type { Settings } from '../../src/core/settings';
import { sampleMobile } from '../customers';

/** Returns the deployment's settings. All URLs lead to this server, and external services are off. */
export const settingsFor = (origin: string, localGroup: string): Partial<Settings> => ({
  staticDataBaseUrl: `${origin}/data`,
  catalogBaseUrl: `${origin}/catalog`,
  apiBaseUrl: `${origin}/api`,
  storeOnlineCheckUrl: `${origin}/store-online`,
  qvsocketUrl: `${origin.replace('http', 'ws')}/qvsocket`,
  qvusersUrl: `${origin.replace('http', 'ws')}/qvusers`,
  usageMessagesUrl: `${origin}/usage`,
  paymentPagesUrl: `${origin}/bank`,
  phoneVerificationUrl: `${origin}/phone-verification.js`,

  rootDir: `${origin}/images/`,
  webpProbeUrl: `${origin}/images/probe.webp`,
  fixedAddressImagesUrl: `${origin}/images/fixed-addresses`,
  infoMessageImagesUrl: `${origin}/images`,
  loyaltyImagesUrl: `${origin}/images`,
  profileImagesUrl: `${origin}/images/profiles`,
  memberCardImagesUrl: `${origin}/images/member-cards`,
  storeImagesUrl: `${origin}/images`,
  defaultAvatarUrl: `${origin}/images/smiling-face-with-smiling-eyes.svg`,

  mapDirectionsUrl: `${origin}/map/directions.html?way=`,
  mapScriptUrl: `${origin}/map/library.js`,
  mapSearchUrl: `${origin}/map/search.html`,

  localGroup,
  // The app shows `localGroup` at `localhost`, and any group at `<group>.localhost`.
  previewDomain: 'localhost',
  affiliateTester: sampleMobile,
  profileImageTester: sampleMobile,
  contestTermsUrl: 'https://velmora.example/raffles',
  makerSiteUrl: 'https://velmora.example',
  makerSiteName: 'velmora.example',
  supportEmail: 'help@velmora.example',
  frozen: true,
});
