import type { FirebaseOptions } from 'firebase/app';
import { firebaseApp } from './firebase';
import { Tracker, currency } from './tracker';

/** The plugin as the phone app brings it. */
interface PhoneAnalytics {
  logEvent(event: { name: string; params?: object }): Promise<void>;
  setCurrentScreen(screen: { screenName: string }): Promise<void>;
}

type Log = (name: string, details?: object) => void;

const tracker = (log: Log, show: (page: string) => void): Tracker => ({
  pageView: show,
  addToCart: () => log('add_to_cart'),
  startCheckout: () => undefined,
  purchase: (transaction_id, _, value) => log('purchase', { transaction_id, value, currency }),
});

export async function webAnalytics(options: FirebaseOptions): Promise<Tracker> {
  const { getAnalytics, logEvent } = await import('firebase/analytics');
  const analytics = getAnalytics(await firebaseApp(options));
  const log: Log = (name, details) => logEvent(analytics, name, details);
  return tracker(log, firebase_screen => log('screen_view', { firebase_screen }));
}

export async function phoneAnalytics(): Promise<Tracker> {
  const { registerPlugin } = await import('@capacitor/core');
  const plugin = registerPlugin<PhoneAnalytics>('FirebaseAnalytics');
  return tracker(
    (name, params) => void plugin.logEvent({ name, params }).catch(console.error),
    screenName => void plugin.setCurrentScreen({ screenName }).catch(console.error),
  );
}
