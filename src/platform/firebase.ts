import type { FirebaseOptions } from 'firebase/app';

/** Returns the group's Firebase app, and creates it at the first call. */
export async function firebaseApp(options: FirebaseOptions) {
  const { getApps, initializeApp } = await import('firebase/app');
  return getApps()[0] ?? initializeApp(options);
}
