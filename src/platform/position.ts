import { nativePlatform } from './native-platform';

export interface LatLng {
  lat: number;
  lng: number;
}

/** Switched off or not allowed just now; forbidden to the app in the phone's settings; not to be had. */
export type PositionProblem = 'off' | 'forbidden' | 'unknown';

export class PositionError extends Error {
  constructor(readonly problem: PositionProblem) {
    super(`No position: ${problem}`);
  }
}

/** By the codes of browsers and phones; those of browsers are numbers. */
const problems: Record<string, PositionProblem> = {
  3: 'off',
  'OS-PLUG-GLOC-0003': 'forbidden',
  'OS-PLUG-GLOC-0007': 'off',
  'OS-PLUG-GLOC-0008': 'forbidden',
  'OS-PLUG-GLOC-0009': 'off',
  'OS-PLUG-GLOC-0010': 'off',
  'OS-PLUG-GLOC-0017': 'off',
};

/** Where the device is, as exactly as it knows; else rejects with a `PositionError`. */
export async function currentPosition(seconds: number): Promise<LatLng> {
  const { Geolocation } = await import('@capacitor/geolocation');
  // An iPhone takes up to 10 s for its most exact answer.
  const options = { enableHighAccuracy: true, timeout: (nativePlatform() ? Math.max(seconds, 12) : seconds) * 1000 };
  const { coords } = await Geolocation.getCurrentPosition(options).catch((error: { code?: string | number }) => {
    throw new PositionError(problems[error.code ?? ''] ?? 'unknown');
  });
  // Without leave for the exact place, a phone names its district: another street, and never "in the store".
  if (nativePlatform() && coords.accuracy > 1500) throw new PositionError('forbidden');
  return { lat: coords.latitude, lng: coords.longitude };
}
