import { meanBy, uniqBy } from 'es-toolkit';
import type { Store } from '../../core/records/store';
import type { LatLng } from '../../platform/position';
import { storeAddress, storeName } from '../../ui/texts/store-name';
import { addressLatLng, storeLatLng } from './areas';

/** A store, or a meeting point to which couriers go, as a map shows it. */
export interface MapPlace {
  /** The store's or the meeting point's. */
  id: string;
  kind: 'store' | 'point';
  at: LatLng;
  name?: string;
  text?: string;
}

/** Where the customer's mark is set when they press a store: beside it, not on it. */
export const beside = ({ at: { lat, lng } }: MapPlace): LatLng => ({ lat: lat - 0.004, lng });

export function placesOf(stores: readonly Store[] | null, withPoints: boolean, language: string): MapPlace[] {
  const shops = (stores ?? []).flatMap((store): MapPlace[] => {
    const latLng = storeLatLng(store);
    const [name, text] = [storeName(store, language, 'panel'), storeAddress(store, language)];
    return latLng ? [{ id: store.store_id, kind: 'store', at: latLng, name, text }] : [];
  });
  const areas = withPoints ? (stores ?? []).flatMap(({ deliveryAreas }) => deliveryAreas ?? []) : [];
  const points = areas.flatMap(({ fixed_address_id: id, fixedAddressName, address, store }): MapPlace[] => {
    const at = id && addressLatLng(address ?? {});
    const text = [store, fixedAddressName].filter(Boolean).join(', ');
    return at ? [{ id, kind: 'point', at, text }] : [];
  });
  // Several stores may serve the same meeting point.
  return [...shops, ...uniqBy(points, ({ id }) => id)];
}

/** Places that would cover each other. */
export interface Cluster {
  id: string;
  latLng: LatLng;
  places: MapPlace[];
}

/** Closer than this in pixels they stand as one. */
const clusterPixels = 50;

/** Gathers what a map of this zoom can't show apart; close by, everything stands for itself. */
export function clustersOf(places: readonly MapPlace[], zoom: number): Cluster[] {
  // A map of zoom 0 shows the world on 256 pixels.
  const degrees = zoom > 16 ? 0 : (clusterPixels * 360) / (256 * 2 ** zoom);
  const clusters: MapPlace[][] = [];
  for (const place of places) {
    const isNear = ({ at }: MapPlace) =>
      Math.abs(at.lng - place.at.lng) < degrees && Math.abs(at.lat - place.at.lat) < degrees;
    const cluster = clusters.find(([first]) => isNear(first));
    if (cluster) cluster.push(place);
    else clusters.push([place]);
  }
  return clusters.map(places => ({
    id: places.map(({ id }) => id).join(' '),
    latLng: { lat: meanBy(places, ({ at }) => at.lat), lng: meanBy(places, ({ at }) => at.lng) },
    places,
  }));
}
