import { existsSync } from 'node:fs';
import type { CapacitorConfig } from '@capacitor/cli';

/** What sets one group's phone app apart from the others; README.md tells more. */
const { APP_ID: appId } = process.env;
const ownSettings = `phones/${appId}/app.env`;
if (existsSync(ownSettings)) process.loadEnvFile(ownSettings);
const { APP_NAME: appName, LIVE_UPDATE_APP_ID: updates, LIVE_UPDATE_PUBLIC_KEY: publicKey } = process.env;

if (!appId || !appName) throw new Error('APP_ID and APP_NAME have to say whose app this is');
if (updates && !publicKey) throw new Error('Live updates need LIVE_UPDATE_PUBLIC_KEY: phones run signed bundles only');

const phoneSignIn = '@capacitor-firebase/authentication';

const config: CapacitorConfig = {
  appId,
  appName,
  webDir: 'dist/app',
  // Each group's projects stand beside those of the others.
  android: { path: `phones/${appId}/android` },
  ios: {
    path: `phones/${appId}/ios`,
    // OneSignal does: Capacitor would show none while the app is open, and lose the tap that opens it.
    handleApplicationNotifications: false,
  },
  experimental: {
    ios: {
      spm: {
        swiftToolsVersion: '6.1',
        // Only the phone number signs in, and nobody advertises: else these would collect data for nothing.
        packageTraits: {
          [phoneSignIn]: ['Lite'],
          '@capacitor-firebase/analytics': ['AnalyticsWithoutAdIdSupport'],
        },
        // Under its own folder's name, Swift takes it for another package.
        packageOptions: { [phoneSignIn]: { symlink: true } },
      },
    },
  },
  plugins: {
    // The app takes it away itself; should it not get that far, its message must be seen.
    SplashScreen: { launchShowDuration: 3000 },
    // The bars get an area of their own, which EdgeToEdge colours.
    SystemBars: { insetsHandling: 'disable' },
    // Else black shows around the round keyboard of iOS 26.
    Keyboard: { autoBackdropColor: 'dom' },
    // Without a name here the plugin signs nobody in.
    FirebaseAuthentication: { providers: ['phone'] },
    LiveUpdate: {
      ...(updates && { appId: updates, publicKey }),
      autoBlockRolledBackBundles: true,
      autoDeleteBundles: true,
      readyTimeout: 10_000,
    },
  },
};

export default config;
