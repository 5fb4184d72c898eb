import { sortBy } from 'es-toolkit';
import type { LatLng } from '../../platform/position';

const toRadians = (degrees: number) => (degrees * Math.PI) / 180;

/** Returns the distance along the earth's surface. */
export function metresBetween(a: LatLng, b: LatLng): number {
  const [halfLat, halfLng] = [toRadians(b.lat - a.lat) / 2, toRadians(b.lng - a.lng) / 2];
  const haversine =
    Math.sin(halfLat) ** 2 + Math.cos(toRadians(a.lat)) * Math.cos(toRadians(b.lat)) * Math.sin(halfLng) ** 2;
  return 2 * 6_371_008.8 * Math.asin(Math.sqrt(haversine));
}

/** Estimates the distance by road from the straight line. Never returns 0, which would mean "unknown". */
export function roadKilometres(metres: number): number {
  const straightKilometres = metres / 1000;
  const detourFactor =
    straightKilometres > 60 ? 1.85 : straightKilometres > 15 && straightKilometres < 60 ? 1.25 : 1.55;
  return Math.round(straightKilometres * detourFactor * 100) / 100 || 0.01;
}

/** Sorts by distance if all distances are known. Otherwise returns the places in their present order. */
export const sortByDistance = <T extends { estimatedDistanceFromClientGps?: number }>(places: T[]): T[] =>
  places.every(place => place.estimatedDistanceFromClientGps)
    ? sortBy(places, ['estimatedDistanceFromClientGps'])
    : places;
