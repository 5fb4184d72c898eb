import { meanBy, uniqBy } from 'es-toolkit';
import type { Store } from '../../core/records/store';
import type { LatLng } from '../../platform/position';
import { storeAddress, storeName } from '../../ui/texts/store-name';
import { addressLatLng, storeLatLng } from './areas';

/** A store or a meeting point on a map. */
export interface MapPlace {
  /** `store_id` or `fixed_address_id`. */
  id: string;
  type: 'store' | 'point';
  latLng: LatLng;
  name?: string;
  text?: string;
}

/** Returns a position south of a store, where the customer's pin doesn't cover the store's marker. */
export const latLngBeside = ({ latLng: { lat, lng } }: MapPlace): LatLng => ({ lat: lat - 0.004, lng });

export function mapPlacesOf(stores: readonly Store[] | null, withMeetingPoints: boolean, language: string): MapPlace[] {
  const storePlaces = (stores ?? []).flatMap((store): MapPlace[] => {
    const latLng = storeLatLng(store);
    const [name, text] = [storeName(store, language, 'panel'), storeAddress(store, language)];
    return latLng ? [{ id: store.store_id, type: 'store', latLng, name, text }] : [];
  });
  const areas = withMeetingPoints ? (stores ?? []).flatMap(({ deliveryAreas }) => deliveryAreas ?? []) : [];
  const meetingPoints = areas.flatMap(({ fixed_address_id: id, fixedAddressName, address, store }): MapPlace[] => {
    const latLng = addressLatLng(address ?? {});
    const text = [store, fixedAddressName].filter(Boolean).join(', ');
    return id && latLng ? [{ id, type: 'point', latLng, text }] : [];
  });
  // Several stores may deliver to the same meeting point.
  return [...storePlaces, ...uniqBy(meetingPoints, ({ id }) => id)];
}

/** Places whose markers would overlap. */
export interface Cluster {
  id: string;
  latLng: LatLng;
  places: MapPlace[];
}

/** Places that are closer together than this on the screen share one marker. */
const clusterPixels = 50;

/** Groups places whose markers would overlap at this zoom. Above zoom 16, every place has its own marker. */
export function clustersOf(places: readonly MapPlace[], zoom: number): Cluster[] {
  // At zoom 0, the map shows the whole world in 256 pixels.
  const maxDegrees = zoom > 16 ? 0 : (clusterPixels * 360) / (256 * 2 ** zoom);
  const clusters: MapPlace[][] = [];
  for (const place of places) {
    const isNear = ({ latLng }: MapPlace) =>
      Math.abs(latLng.lng - place.latLng.lng) < maxDegrees && Math.abs(latLng.lat - place.latLng.lat) < maxDegrees;
    const cluster = clusters.find(([first]) => isNear(first));
    if (cluster) cluster.push(place);
    else clusters.push([place]);
  }
  return clusters.map(places => ({
    id: places.map(({ id }) => id).join(' '),
    latLng: { lat: meanBy(places, ({ latLng }) => latLng.lat), lng: meanBy(places, ({ latLng }) => latLng.lng) },
    places,
  }));
}
