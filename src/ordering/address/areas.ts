import { chunk, sortBy } from 'es-toolkit';
import { euro, priceValue } from '../../core/euro';
import type { DeliveryArea, DeliveryTerms } from '../../core/records/address';
import type { Numeric } from '../../core/records/scalars';
import type { Store } from '../../core/records/store';
import type { LatLng } from '../../platform/position';
import { toTenths } from '../../ui/to-tenths';

/** Returns undefined if a coordinate is missing or 0. */
function latLngOf(lat?: Numeric | null, lng?: Numeric | null): LatLng | undefined {
  const latLng = { lat: Number(lat), lng: Number(lng) };
  return latLng.lat && latLng.lng ? latLng : undefined;
}

/** Returns the position to which the order is delivered; undefined if the address has none. */
export const addressLatLng = ({ userLat, userLng }: { userLat?: Numeric; userLng?: Numeric }) =>
  latLngOf(userLat, userLng);

export const storeLatLng = ({ mapCenterStoreLat, mapCenterStoreLng }: Partial<Store>) =>
  latLngOf(mapCenterStoreLat, mapCenterStoreLng);

/** Parses the corners of an area from a text such as "37.1,23.1,37.2,23.2" (latitude, longitude, …). */
export const parseLatLngs = (boundaries = ''): LatLng[] =>
  chunk(boundaries.split(',').map(parseFloat), 2)
    .map(([lat, lng]) => ({ lat, lng }))
    .filter(({ lat, lng }) => Number.isFinite(lat) && Number.isFinite(lng));

export interface AreaShape {
  /** Undefined if the store has no `deliveryAreas`, but only a single boundary. */
  area?: DeliveryArea;
  path: LatLng[];
  strokeColor: string;
  fillColor: string;
  fillOpacity: number;
}

const shapeOf = (boundaries: string | undefined, area?: DeliveryArea): AreaShape => ({
  area,
  path: parseLatLngs(boundaries),
  strokeColor: area?.strokeColor || '#0000FF',
  fillColor: area?.fillColor || '#FFCC00',
  // The text "0" means transparent; the number 0 means not set.
  fillOpacity: Number(area?.fillOpacity || 0.3),
});

/** Returns the polygons of the active delivery areas of all stores. */
export const areaShapes = (stores: Store[] | null): AreaShape[] =>
  (stores ?? []).flatMap(({ deliveryAreas, boundaryCoordinates1 }) => {
    if (deliveryAreas?.length)
      return deliveryAreas.filter(({ active }) => active).map(area => shapeOf(area.boundaries, area));
    return boundaryCoordinates1 ? [shapeOf(boundaryCoordinates1)] : [];
  });

/** Returns a list with only the cheapest area. The minimum order counts first, then the delivery cost. */
export const onlyCheapest = <A extends Pick<DeliveryArea, 'minOrder' | 'deliveryCost'>>(areas: A[]): A[] =>
  sortBy(areas, [area => priceValue(area.minOrder), area => priceValue(area.deliveryCost)]).slice(0, 1);

/** Returns the areas to show as cards: the cheapest of each store, or all areas if one of them has its own schedule. */
export function pickAreaCards(areas: DeliveryArea[] = [], stores: Store[] | null): DeliveryArea[] {
  if (!stores?.length || areas.some(({ showSchedule }) => showSchedule)) return areas;
  if (stores.length === 1) return onlyCheapest(areas);
  return stores.flatMap(({ store_id }) => onlyCheapest(areas.filter(area => area.store_id === store_id)));
}

/**
 * Returns the delivery cost as text; empty if delivery is free. `withConditions` adds the conditions for a cost that
 * depends on the distance.
 */
export function areaCostText(area: DeliveryTerms, translate: (key: string) => string, withConditions = false): string {
  const { deliveryCost, step_distance, charge_after_distance, fixed_charge } = area;
  if (!deliveryCost || deliveryCost === '0') return '';
  // Rounds the cost like the cart does.
  if (!area.delivery_cost_per_kilometer_active) return euro(toTenths(priceValue(deliveryCost)));
  const meters = translate('meters');
  const distanceStep = area.step_active && step_distance ? `${step_distance} ${meters}` : 'km';
  const conditions = [
    priceValue(charge_after_distance) &&
      `${translate('delivery-areas.with-charge-after')} ${charge_after_distance} ${meters}`,
    priceValue(fixed_charge) && `${translate('delivery-areas.and-fixed-charge')} ${euro(fixed_charge)}`,
    area.distance_charge_type === 'levels' && `(${translate('delivery-areas.charge-levels-active')})`,
  ];
  return [
    `${euro(deliveryCost)} ${translate('delivery-areas.per')} ${distanceStep}`,
    ...(withConditions ? conditions.filter(Boolean) : []),
  ].join(' ');
}
