import { withTimeout } from 'es-toolkit';
import { nativePlatform } from './native-platform';

export interface LatLng {
  lat: number;
  lng: number;
}

/** `off`: disabled or not allowed at the moment. `forbidden`: denied to the app in the phone's settings. */
export type PositionProblem = 'off' | 'forbidden' | 'unknown';

export class PositionError extends Error {
  constructor(readonly problem: PositionProblem) {
    super(`No position: ${problem}`);
  }
}

/** Problems by error code. Browsers use numbers as codes, phone apps use texts. */
const problems: Record<string, PositionProblem> = {
  3: 'off',
  'OS-PLUG-GLOC-0003': 'forbidden',
  'OS-PLUG-GLOC-0007': 'off',
  'OS-PLUG-GLOC-0008': 'forbidden',
  'OS-PLUG-GLOC-0009': 'off',
  'OS-PLUG-GLOC-0010': 'off',
  'OS-PLUG-GLOC-0017': 'off',
};

/**
 * Accuracy in metres from which a position counts as approximate. If customers share only their approximate position,
 * Android reports an accuracy of at least 2000 m.
 */
const minApproximateAccuracy = 1500;

/**
 * Returns the position of the device. Rejects with a `PositionError` if there is none, or if `exact` is true and the
 * position is only approximate.
 */
export async function currentPosition(seconds: number, exact = false): Promise<LatLng> {
  // The iPhone app needs up to 10 s to find the most accurate position, so its timeout must be longer.
  const timeout = 1000 * (nativePlatform() === 'ios' ? Math.max(seconds, 12) : seconds);
  const locate = async () => {
    const { Geolocation } = await import('@capacitor/geolocation');
    return Geolocation.getCurrentPosition({ enableHighAccuracy: true, timeout });
  };
  // `timeout` starts only after the customer has allowed access, and some browsers inside other apps never ask for it.
  const { coords } = await withTimeout(locate, timeout + 20_000).catch((error: { code?: string | number }) => {
    throw new PositionError(problems[error.code ?? ''] ?? 'unknown');
  });
  if (exact && coords.accuracy > minApproximateAccuracy) throw new PositionError('forbidden');
  return { lat: coords.latitude, lng: coords.longitude };
}
