import type { FirebaseOptions } from 'firebase/app';

/** The group's Firebase app in a browser: one for the whole page. */
export async function firebaseApp(options: FirebaseOptions) {
  const { getApps, initializeApp } = await import('firebase/app');
  return getApps()[0] ?? initializeApp(options);
}
