import { chunk, sortBy } from 'es-toolkit';
import { euro, priceValue } from '../../core/euro';
import type { DeliveryArea, DeliveryTerms } from '../../core/records/address';
import type { Numeric } from '../../core/records/scalars';
import type { Store } from '../../core/records/store';
import type { LatLng } from '../../platform/position';
import { toTenths } from '../../ui/to-tenths';

/** Nothing without coordinates; nobody lives where both are 0. */
function latLngOf(lat?: Numeric | null, lng?: Numeric | null): LatLng | undefined {
  const latLng = { lat: Number(lat), lng: Number(lng) };
  return latLng.lat && latLng.lng ? latLng : undefined;
}

/** Where the courier goes. */
export const addressLatLng = ({ userLat, userLng }: { userLat?: Numeric; userLng?: Numeric }) =>
  latLngOf(userLat, userLng);

export const storeLatLng = ({ mapCenterStoreLat, mapCenterStoreLng }: Store) =>
  latLngOf(mapCenterStoreLat, mapCenterStoreLng);

/** The corners of a boundary text, in which latitudes and longitudes stand by turns. */
export const corners = (boundaries = ''): LatLng[] =>
  chunk(boundaries.split(',').map(parseFloat), 2)
    .map(([lat, lng]) => ({ lat, lng }))
    .filter(({ lat, lng }) => Number.isFinite(lat) && Number.isFinite(lng));

export interface AreaShape {
  /** Missing for the single boundary of a store from before there were areas. */
  area?: DeliveryArea;
  path: LatLng[];
  strokeColor: string;
  fillColor: string;
  fillOpacity: number;
}

const shapeOf = (boundaries: string | undefined, area?: DeliveryArea): AreaShape => ({
  area,
  path: corners(boundaries),
  strokeColor: area?.strokeColor || '#0000FF',
  fillColor: area?.fillColor || '#FFCC00',
  // The text "0" is transparent, the number 0 says nothing.
  fillOpacity: Number(area?.fillOpacity || 0.3),
});

/** What a map draws for the stores. */
export const areaShapes = (stores: Store[] | null): AreaShape[] =>
  (stores ?? []).flatMap(({ deliveryAreas, boundaryCoordinates1 }) => {
    if (deliveryAreas?.length)
      return deliveryAreas.filter(({ active }) => active).map(area => shapeOf(area.boundaries, area));
    return boundaryCoordinates1 ? [shapeOf(boundaryCoordinates1)] : [];
  });

/** The terms under which the customer starts cheapest. */
export const cheapest = <A extends Pick<DeliveryArea, 'minOrder' | 'deliveryCost'>>(areas: A[]): A[] =>
  sortBy(areas, [area => priceValue(area.minOrder), area => priceValue(area.deliveryCost)]).slice(0, 1);

/** Of the areas that serve a place, those worth a card: the cheapest of each store, all when one keeps its own hours. */
export function pickAreaCards(areas: DeliveryArea[] = [], stores: Store[] | null): DeliveryArea[] {
  if (!stores?.length || areas.some(({ showSchedule }) => showSchedule)) return areas;
  if (stores.length === 1) return cheapest(areas);
  return stores.flatMap(({ store_id }) => cheapest(areas.filter(area => area.store_id === store_id)));
}

/** What delivery costs within an area, empty where it is free. With all its conditions when `full`. */
export function areaCostText(area: DeliveryTerms, translate: (key: string) => string, full = false): string {
  const { deliveryCost, step_distance, charge_after_distance, fixed_charge } = area;
  if (!deliveryCost || deliveryCost === '0') return '';
  // Rounded as in the cart, which charges it.
  if (!area.delivery_cost_per_kilometer_active) return euro(toTenths(priceValue(deliveryCost)));
  const meters = translate('meters');
  const step = area.step_active && step_distance ? `${step_distance} ${meters}` : 'km';
  const conditions = [
    priceValue(charge_after_distance) &&
      `${translate('delivery-areas.with-charge-after')} ${charge_after_distance} ${meters}`,
    priceValue(fixed_charge) && `${translate('delivery-areas.and-fixed-charge')} ${euro(fixed_charge)}`,
    area.distance_charge_type === 'levels' && `(${translate('delivery-areas.charge-levels-active')})`,
  ];
  return [
    `${euro(deliveryCost)} ${translate('delivery-areas.per')} ${step}`,
    ...(full ? conditions.filter(Boolean) : []),
  ].join(' ');
}
