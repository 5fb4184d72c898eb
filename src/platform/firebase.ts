import type { FirebaseOptions } from 'firebase/app';

/** Returns the group's Firebase app, of which the page has only one. */
export async function firebaseApp(options: FirebaseOptions) {
  const { getApps, initializeApp } = await import('firebase/app');
  return getApps()[0] ?? initializeApp(options);
}
