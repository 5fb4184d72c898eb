import type { FirebaseOptions } from 'firebase/app';
import { firebaseApp } from './firebase';
import { Tracker, currency } from './tracker';

type Log = (name: string, details?: object) => void;

const createTracker = (log: Log, logPageView: (page: string) => void): Tracker => ({
  pageView: logPageView,
  addToCart: () => log('add_to_cart'),
  startCheckout: () => undefined,
  purchase: (transaction_id, _, value) => log('purchase', { transaction_id, value, currency }),
});

export async function webAnalytics(options: FirebaseOptions): Promise<Tracker> {
  const { getAnalytics, logEvent } = await import('firebase/analytics');
  const analytics = getAnalytics(await firebaseApp(options));
  const log: Log = (name, details) => logEvent(analytics, name, details);
  return createTracker(log, firebase_screen => log('screen_view', { firebase_screen }));
}

export async function phoneAnalytics(): Promise<Tracker> {
  const plugins = await import('@capacitor-firebase/analytics');
  return createTracker(
    (name, params) => void plugins.FirebaseAnalytics.logEvent({ name, params }).catch(console.error),
    screenName => void plugins.FirebaseAnalytics.setCurrentScreen({ screenName }).catch(console.error),
  );
}
