import { mapValues, pick } from 'es-toolkit';
import type {
  CoordinatesRequest,
  FixedAddressRequest,
  MarkerRequest,
  SavedAddressRequest,
  TypedAddressRequest,
} from '../src/core/data/requests';
import type { Address, DeliveryArea, DeliveryTerms } from '../src/core/records/address';
import type { Numeric } from '../src/core/records/scalars';
import { onlyCheapest, parseLatLngs } from '../src/ordering/address/areas';
import { metresBetween, roadKilometres } from '../src/ordering/address/distance';
import type { LatLng } from '../src/platform/position';
import { storeName } from '../src/ui/texts/store-name';
import type { ApiCall } from './call';
import { groups } from './data/groups';
import { lookUp } from './server/look-up';
import { type Language, addressOf, findHouses, nearestHouse, addressComponentsOf } from './streets';

const errorResponse = (comment_id: string) => ({ success: false, comment_id });
const wrongPostCodeError = errorResponse('please_check_your_post_code_and_try_again');
const addressNotFoundError = errorResponse('new-address-modal.address-not-found');

const toLatLng = (lat: Numeric | null | undefined, lng: Numeric | null | undefined): LatLng | undefined =>
  [lat, lng].some(degrees => degrees === null || degrees === undefined)
    ? undefined
    : { lat: Number(lat), lng: Number(lng) };

/**
 * Checks whether a position is inside a border. If it is inside, a line from the position to the north crosses the
 * border an odd number of times.
 */
function isInside({ lat, lng }: LatLng, border: LatLng[]) {
  const crossings = border.filter((a, i) => {
    const b = border.at(i - 1) ?? a;
    return a.lng > lng !== b.lng > lng && lat < a.lat + ((b.lat - a.lat) * (lng - a.lng)) / (b.lng - a.lng);
  });
  return crossings.length % 2 === 1;
}

interface AreasRequest {
  group: string;
  languageCode: Language;
  fixed_address_id?: string;
}

/**
 * Returns the active delivery areas at a position. The area around a meeting point is included only if the request
 * names this meeting point.
 */
const areasAt = (latLng: LatLng | undefined, { group, languageCode, fixed_address_id }: AreasRequest): DeliveryArea[] =>
  (lookUp(groups, group)?.stores ?? [])
    .filter(store => latLng && !store.disableOrderDelivery)
    .flatMap(store =>
      (store.deliveryAreas ?? [])
        .filter(area => area.active && latLng && isInside(latLng, parseLatLngs(area.boundaries)))
        .filter(area => !area.fixed_address_id || area.fixed_address_id === fixed_address_id)
        .map(area => ({ ...area, store: storeName(store, languageCode), status: true })),
    );

const digitsOf = (text: string) => text.replace(/\D/g, '');

export function typedAddress({ body }: ApiCall<TypedAddressRequest>) {
  const [house] = findHouses(`${body.street} ${body.street_number ?? ''}`);
  if (!house) return addressNotFoundError;
  if (body.postal_code && digitsOf(body.postal_code) !== digitsOf(house.street.postal_code)) return wrongPostCodeError;
  const currentAddress = addressOf(house, body.languageCode, toLatLng(body.userLat, body.userLng));
  const deliveryAreas = areasAt(toLatLng(currentAddress.userLat, currentAddress.userLng), body);
  return { success: true, currentAddress, deliveryAreas };
}

export function addressAtCoordinates({ body }: ApiCall<CoordinatesRequest>) {
  const latLng = { lat: body.gpsLat, lng: body.gpsLng };
  const house = nearestHouse(latLng);
  if (!house) return addressNotFoundError;
  if (body.postCodeForCheck && digitsOf(body.postCodeForCheck) !== digitsOf(house.street.postal_code))
    return wrongPostCodeError;
  return {
    success: true,
    address: addressComponentsOf(house, body.languageCode),
    deliveryAreas: areasAt(latLng, body),
  };
}

export const areasAtMarker = ({ body }: ApiCall<MarkerRequest>) => ({
  success: true,
  deliveryAreas: areasAt(toLatLng(body.lat, body.lng), body),
});

const deliveryTermFields = [
  'minOrder',
  'deliveryCost',
  'delivery_cost_per_kilometer_active',
  'step_active',
  'step_distance',
  'charge_after_distance',
  'fixed_charge',
  'distance_charge_type',
  'free_delivery_over_amount',
] as const satisfies (keyof DeliveryTerms)[];

/** Returns the stores that deliver to an address, with their delivery terms. */
export function servingStores({ body }: ApiCall<SavedAddressRequest>) {
  const latLng = toLatLng(body.userLat, body.userLng);
  if (!latLng) return addressNotFoundError;
  const group = lookUp(groups, body.group);
  const meetingPoint = group?.meetingPoints?.find(({ address }) => address?.address_id === body.address_id);
  const deliveryAreas = areasAt(latLng, { ...body, fixed_address_id: meetingPoint?.fixed_address_id });
  const stores = group?.stores ?? [];
  const metresByStore = Object.fromEntries(
    stores.map(store => [
      store.store_id,
      metresBetween(latLng, { lat: Number(store.mapCenterStoreLat), lng: Number(store.mapCenterStoreLng) }),
    ]),
  );
  const updated_address: Address = {
    address_id: body.address_id ?? undefined,
    distance_by_store_id: mapValues(metresByStore, distance => ({
      distance: roadKilometres(distance),
      estimated: true,
    })),
    radius_distance_by_store_id: mapValues(metresByStore, distance => distance / 1000),
  };
  return {
    success: true,
    validStores: stores.flatMap(({ store_id }) =>
      onlyCheapest(deliveryAreas.filter(area => area.store_id === store_id)).map(area => ({
        store_id,
        calculation_type: 'path' as const,
        ...pick(area, deliveryTermFields),
      })),
    ),
    deliveryAreas,
    updated_address,
  };
}

export const fixedAddresses = ({ body }: ApiCall<{ group: string }>) => ({
  success: true,
  fixedDeliveryAddresses: lookUp(groups, body.group)?.meetingPoints ?? [],
});

export function fixedAddress({ body }: ApiCall<FixedAddressRequest>) {
  const fixed_address = lookUp(groups, body.group)?.meetingPoints?.find(
    ({ fixed_address_id }) => fixed_address_id === body.fixed_address_id,
  );
  return fixed_address ? { success: true, fixed_address } : errorResponse('general_error');
}
