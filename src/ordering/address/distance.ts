import { sortBy } from 'es-toolkit';
import type { LatLng } from '../../platform/position';

const radians = (degrees: number) => (degrees * Math.PI) / 180;

/** Metres along the earth's surface. */
export function metresBetween(a: LatLng, b: LatLng): number {
  const [lat, lng] = [radians(b.lat - a.lat) / 2, radians(b.lng - a.lng) / 2];
  const half = Math.sin(lat) ** 2 + Math.cos(radians(a.lat)) * Math.cos(radians(b.lat)) * Math.sin(lng) ** 2;
  return 2 * 6_371_008.8 * Math.asin(Math.sqrt(half));
}

/** Kilometres by road as lists show them, guessed from the straight line. Never 0, which would say "unknown". */
export function roadKilometres(metres: number): number {
  const straight = metres / 1000;
  const detour = straight > 60 ? 1.85 : straight > 15 && straight < 60 ? 1.25 : 1.55;
  return Math.round(straight * detour * 100) / 100 || 0.01;
}

/** The nearest first, as soon as all distances are known. */
export const byDistance = <T extends { estimatedDistanceFromClientGps?: number }>(places: T[]): T[] =>
  places.every(place => place.estimatedDistanceFromClientGps)
    ? sortBy(places, ['estimatedDistanceFromClientGps'])
    : places;
