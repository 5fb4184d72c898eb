import { sortBy } from 'es-toolkit';
import type { LatLng } from '../../platform/position';

const radians = (degrees: number) => (degrees * Math.PI) / 180;

/** Returns the distance along the earth's surface. */
export function metresBetween(a: LatLng, b: LatLng): number {
  const [lat, lng] = [radians(b.lat - a.lat) / 2, radians(b.lng - a.lng) / 2];
  const half = Math.sin(lat) ** 2 + Math.cos(radians(a.lat)) * Math.cos(radians(b.lat)) * Math.sin(lng) ** 2;
  return 2 * 6_371_008.8 * Math.asin(Math.sqrt(half));
}

/** Estimates the distance by road from the straight line. Never returns 0, which would mean "unknown". */
export function roadKilometres(metres: number): number {
  const straight = metres / 1000;
  const detour = straight > 60 ? 1.85 : straight > 15 && straight < 60 ? 1.25 : 1.55;
  return Math.round(straight * detour * 100) / 100 || 0.01;
}

/** Sorts by distance once all distances are known; until then keeps the order. */
export const byDistance = <T extends { estimatedDistanceFromClientGps?: number }>(places: T[]): T[] =>
  places.every(place => place.estimatedDistanceFromClientGps)
    ? sortBy(places, ['estimatedDistanceFromClientGps'])
    : places;
