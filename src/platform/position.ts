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

/** Customers may share only their approximate position, which is at least 2000 m wide on Android. */
const minApproximateAccuracy = 1500;

/** Reads the position of the device, or rejects with a `PositionError`: also if it has to be `exact` and is not. */
export async function currentPosition(seconds: number, exact = false): Promise<LatLng> {
  const { Geolocation } = await import('@capacitor/geolocation');
  // The iPhone app waits up to 10 s for the most exact position.
  const timeout = 1000 * (nativePlatform() === 'ios' ? Math.max(seconds, 12) : seconds);
  const options = { enableHighAccuracy: true, timeout };
  const { coords } = await Geolocation.getCurrentPosition(options).catch((error: { code?: string | number }) => {
    throw new PositionError(problems[error.code ?? ''] ?? 'unknown');
  });
  if (exact && coords.accuracy > minApproximateAccuracy) throw new PositionError('forbidden');
  return { lat: coords.latitude, lng: coords.longitude };
}
