import { existsSync } from 'node:fs';
import type { CapacitorConfig } from '@capacitor/cli';

const { APP_ID: appId } = process.env;
const groupSettings = `phones/${appId}/app.env`;
if (existsSync(groupSettings)) process.loadEnvFile(groupSettings);

const { APP_NAME, BRANCH_KEY, LINK_HOSTS, LIVE_UPDATE_APP_ID, LIVE_UPDATE_PUBLIC_KEY } = process.env;
if (!appId || !APP_NAME) throw new Error(`Set APP_ID to an app's identifier, and its APP_NAME in ${groupSettings}`);
if (!BRANCH_KEY !== !LINK_HOSTS) throw new Error('Links need both BRANCH_KEY and LINK_HOSTS');
if (LIVE_UPDATE_APP_ID && !LIVE_UPDATE_PUBLIC_KEY) throw new Error('Live updates need LIVE_UPDATE_PUBLIC_KEY');

const config: CapacitorConfig = {
  appId,
  appName: APP_NAME,
  webDir: 'dist/app',
  android: { path: `phones/${appId}/android` },
  ios: {
    path: `phones/${appId}/ios`,
    // Leaves push notifications to OneSignal. With Capacitor's own handling, none would show while the app is open, and
    // a tap on one that starts the app would have no effect.
    handleApplicationNotifications: false,
  },
  experimental: {
    ios: {
      spm: {
        // Required by `packageTraits`.
        swiftToolsVersion: '6.1',
        // Leaves out the libraries for Google and Facebook accounts and for advertising, which would collect data.
        packageTraits: {
          '@capacitor-firebase/authentication': ['Lite'],
          '@capacitor-firebase/analytics': ['AnalyticsWithoutAdIdSupport'],
        },
      },
    },
  },
  plugins: {
    // The app hides the launch screen itself. If it fails to start, its error message shows after this time.
    SplashScreen: { launchShowDuration: 3000 },
    // `EdgeToEdge` keeps the page clear of the system bars.
    SystemBars: { insetsHandling: 'disable' },
    // Without this option, the corners of the keyboard are black on iOS 26.
    Keyboard: { autoBackdropColor: 'dom' },
    FirebaseAuthentication: { providers: ['phone'] },
    LiveUpdate: {
      ...(LIVE_UPDATE_APP_ID && { appId: LIVE_UPDATE_APP_ID, publicKey: LIVE_UPDATE_PUBLIC_KEY }),
      autoBlockRolledBackBundles: true,
      autoDeleteBundles: true,
      readyTimeout: 10_000,
    },
  },
};

export default config;
