import type { BranchLinkData, OneSignalMessage } from '../records/channel';
import type { GroupApp, ImageRatio } from '../records/group';
import type { Timestamp } from '../records/scalars';
import type { StaticPages, Store, StoreOnlineInfo } from '../records/store';
import { ClearUser } from './auth';
import { nil, slice } from './slice';

export type StartStep = 'init' | 'check-update' | 'update-checked' | 'app-loaded';

const appInitLoading = slice({ appInitLoadingStep: 'init' as StartStep });
export const appInitLoadingReducer = appInitLoading.reducer;
export const SetAppInitLoadingStep = appInitLoading.set(
  '[APP INIT LOADING] Set App Init Loading Step',
  'appInitLoadingStep',
);

export interface ImageSettings {
  innerWidth: number;
  innerHeight: number;
  screenRatio: number;
  imageRatio: ImageRatio;
}

/** The group's configuration, and settings of the app on this device. */
const groupApp = slice({
  groupApp: nil<GroupApp>(),
  cookiesEnabled: nil<boolean>(),
  imageSettings: nil<ImageSettings>(),
  webp: false,
  /** Base URL of the image host. */
  rootDir: nil<string>(),
  selectedLangugage: nil<string>(),
  selectedTheme: nil<'dark' | 'light'>(),
  /** Time after which the app asks the server again whether the store takes orders. */
  checkStoreOnlineExpiresAt: nil<Timestamp>(),
  /** Time at which the app last asked the server whether the store takes orders. */
  checkStoreOnlineExpiresNow: nil<number>(),
  homePageInfoMessagesDisplayed: false,
  catalogPageInfoMessagesDisplayed: false,
  /** Key of the side menu's entry for the current page. */
  activeRoute: nil<string>(),
  /** Time of the last tap on the hidden button that switches the live-update channel. */
  changeChannelTimestamp: nil<number>(),
});
export const groupAppReducer = groupApp.reducer;
export const SetGroupApp = groupApp.set('[GROUPAPP] Set GroupApp', 'groupApp');
export const SetCookiesEnabled = groupApp.set('[GROUPAPP] Set Cookies Enabled', 'cookiesEnabled');
export const SetImageSettings = groupApp.set('[GROUPAPP] Set Image Settings', 'imageSettings');
export const SetWebp = groupApp.set('[GROUPAPP] Set Webp', 'webp');
export const SetRootDir = groupApp.set('[GROUPAPP] Set RootDir', 'rootDir');
export const SetSelectedLanguage = groupApp.set('[GROUPAPP] Set Selected Language', 'selectedLangugage');
export const SetSelectedTheme = groupApp.set('[GROUPAPP] Set Selected Theme', 'selectedTheme');
export const SetHomepageInfoMessagesDisplayed = groupApp.set(
  '[GROUPAPP] Set Homepage Info Messages Displayed',
  'homePageInfoMessagesDisplayed',
);
export const SetCatalogInfoMessagesDisplayed = groupApp.set(
  '[GROUPAPP] Set Catalog Info Messages Displayed',
  'catalogPageInfoMessagesDisplayed',
);
export const SetCheckStoreOnlineExpiresAt = groupApp.set(
  '[GROUPAPP] Set Check Store Online Expires At',
  'checkStoreOnlineExpiresAt',
);
export const SetCheckStoreOnlineExpiresNow = groupApp.set(
  '[GROUPAPP] Set Check Store Online Expires Now',
  'checkStoreOnlineExpiresNow',
);
export const SetActiveRoute = groupApp.set('[GROUPAPP] Set Active Route', 'activeRoute');
export const SetChangeChannelTimestamp = groupApp.set(
  '[GROUPAPP] Set Change Channel Timestamp',
  'changeChannelTimestamp',
);

const windowInfo = slice({
  windowDimensions: nil<{ width: number; height: number }>(),
  /** True if the side menu is always visible beside the page; false if it opens over the page. */
  sideMenuIsOpen: false,
  /** A new value makes the app measure the window again. */
  calculateWindowDimensionsTimestamp: nil<string>(),
});
export const windowInfoReducer = windowInfo.reducer;
export const SetWindowDimensions = windowInfo.set('[WINDOW INFO] Set Window Dimensions', 'windowDimensions');
export const SetSideMenuIsOpen = windowInfo.set('[WINDOW INFO] Set Side Menu Is Open', 'sideMenuIsOpen');
export const SetCalculateWindowDimensionsTimestamp = windowInfo.set(
  '[WINDOW INFO] Set Calculate Window Dimensions Timestamp',
  'calculateWindowDimensionsTimestamp',
);

const stores = slice({ stores: nil<Store[]>(), checkStoreOnlineInfo: nil<StoreOnlineInfo>() });
export const storesReducer = stores.reducer;
export const SetStores = stores.set('[STORES] Set Stores', 'stores');
export const SetCheckStoreInfo = stores.set('[STORES] Set Check Store Info', 'checkStoreOnlineInfo');

const currentStore = slice({ currentStoreId: nil<string>() });
export const currentStoreReducer = currentStore.reducer;
export const SetCurrentStoreId = currentStore.set('[CURRENT STORE] Set Current Store Id', 'currentStoreId');

const platformInfo = slice({
  browserPlatform: false,
  /**
   * Operating system of the phone. The fields with "Mobile" are true only in the phone app, the others also in the
   * phone's browser.
   */
  androidPlatform: false,
  iOSPlatform: false,
  androidMobilePlatform: false,
  iOSMobilePlatform: false,
  /** Version of the installed phone app, which live updates don't change; null in browsers. */
  versionNumber: nil<string>(),
  session_id: nil<string>(),
  device_id: nil<string>(),
});
export const platformInfoReducer = platformInfo.reducer;
export const SetBrowserPlatform = platformInfo.set('[PLATFORM_INFO] Set Browser Platform', 'browserPlatform');
export const SetAndroidPlatform = platformInfo.set('[PLATFORM_INFO] Set Android Platform', 'androidPlatform');
export const SetIOSPlatform = platformInfo.set('[PLATFORM_INFO] Set IOS Platform', 'iOSPlatform');
export const SetAndroidMobilePlatform = platformInfo.set(
  '[PLATFORM_INFO] Set Android Mobile Platform',
  'androidMobilePlatform',
);
export const SetIOSMobilePlatform = platformInfo.set('[PLATFORM_INFO] Set IOS Mobile Platform', 'iOSMobilePlatform');
export const SetVersionNumber = platformInfo.set('[PLATFORM_INFO] Set Version Number', 'versionNumber');
export const SetSessionID = platformInfo.set('[PLATFORM_INFO] Set Session ID', 'session_id');
export const SetDeviceID = platformInfo.set('[PLATFORM_INFO] Set Device ID', 'device_id');

const developerMode = slice({ developerMode: false });
export const developerModeReducer = developerMode.reducer;
export const SetDeveloperMode = developerMode.set('[DEVELOPER MODE] Set Developer Mode', 'developerMode');

const branchLinkData = slice({
  branchLinkData: nil<BranchLinkData>(),
  /** Coupon codes of a link, kept until the server has checked them. */
  coupon_rule_id: nil<string>(),
  affiliate_coupon_code: nil<string>(),
  /**
   * Time of the last scan of a table's QR code. A new value clears `branchLinkData`. Otherwise, scanning the same code
   * again would have no effect.
   */
  timestamp: nil<string>(),
});
export const branchLinkDataReducer = branchLinkData.reducer;
export const SetBranchLinkData = branchLinkData.set('[BRANCH LINK DATA] Set Branch Link Data', 'branchLinkData');
export const SetCouponRuleId = branchLinkData.set('[BRANCH LINK DATA] Set Coupon Rule Id', 'coupon_rule_id');
export const SetAffiliateCouponCode = branchLinkData.set(
  '[BRANCH LINK DATA] Set Affiliate Coupon Code',
  'affiliate_coupon_code',
);
export const ClearCouponRuleId = branchLinkData.clear('[BRANCH LINK DATA] Clear Coupon Rule Id', 'coupon_rule_id');
export const ClearAffiliateCouponCode = branchLinkData.clear(
  '[BRANCH LINK DATA] Clear Affiliate Coupon Code',
  'affiliate_coupon_code',
);
export const ClearBranchLinkData = branchLinkData.clear('[BRANCH LINK DATA]  Clear Branch Link Data', 'branchLinkData');
export const SetTriggerForNewBranchLinkData = branchLinkData.set(
  '[BRANCH LINK DATA]  SET TRIGGER FOR NEW BRANCH LINK DATA',
  'timestamp',
);

/** Result of a request. If the request has failed, `RequestFailures` informs the customer. */
export interface RequestErrorEntry {
  id: 'groupApp' | 'stores' | 'points' | 'previousOrders' | 'favorites';
  /** False if the request has failed. */
  request: boolean;
  /** True if the app can't continue without the response. */
  restartApp: boolean;
}

const requestsErrorHandling = slice({ requestsErrorsArray: [] as RequestErrorEntry[] });
export const requestsErrorHandlingReducer = requestsErrorHandling.reducer;
export const AddOrUpdateRequestsErrorHandling = requestsErrorHandling.upsert(
  '[REQUESTS ERROR HANDLING]  Add or Update Requests Error Handling',
  'requestsErrorsArray',
  'id',
);

const oneSignalMessages = slice({ oneSignalMessage: nil<OneSignalMessage>() });
export const oneSignalMessagesReducer = oneSignalMessages.reducer;
export const SetOneSignalMessage = oneSignalMessages.set(
  '[ONE SIGNAL MESSAGE]  Set One Signal Message',
  'oneSignalMessage',
);
export const ClearOneSignalMessage = oneSignalMessages.clear(
  '[ONE SIGNAL MESSAGE]  Clear One Signal Message',
  'oneSignalMessage',
);
oneSignalMessages.resetOn(ClearUser);

const staticPages = slice({ static_pages: nil<StaticPages>() });
export const staticPagesReducer = staticPages.reducer;
export const SetStaticPages = staticPages.set('[STATIC PAGES] Set Static Pages', 'static_pages');
export const ClearStaticPages = staticPages.clear('[STATIC PAGES] Clear Static Pages', 'static_pages');
