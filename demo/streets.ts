import { minBy } from 'es-toolkit';
import type { Address } from '../src/core/records/address';
import { metresBetween } from '../src/ordering/address/distance';
import type { LatLng } from '../src/platform/position';
import { searchable } from '../src/ui/texts/searchable';
import { type Street, streets } from './data/streets';
import { translate } from './data/words';

export type Language = string | null;

export interface House {
  street: Street;
  /** `undefined` if only the street is known. */
  number?: string;
}

const wordsOf = (text: string) =>
  searchable(text)
    .split(/[\s-]+/)
    .filter(Boolean);

/** Finds houses by a text such as "Elias Street 12, Koukaki". Words can be incomplete and in any language. */
export function findHouses(text: string): House[] {
  const words = wordsOf(text.split(',')[0]);
  const number = words.find(word => /^\d/.test(word));
  const streetWords = words.filter(word => word !== number);
  const matches = (name: string) =>
    streetWords.every(word => wordsOf(name).some(nameWord => nameWord.startsWith(word)));
  return streets
    .filter(
      ({ name, lastNumber }) =>
        streetWords.length && name.some(matches) && Number.parseInt(number ?? '1') <= lastNumber,
    )
    .map(street => ({ street, number }));
}

/** Returns the position of a house, or the middle of the street if the number is unknown. */
function positionOf({ street, number }: House): LatLng {
  const { ends, lastNumber } = street;
  const [from, to] = ends;
  const fraction = number ? Number.parseInt(number) / lastNumber : 0.5;
  return { lat: from.lat + (to.lat - from.lat) * fraction, lng: from.lng + (to.lng - from.lng) * fraction };
}

/** Returns the nearest house, or `undefined` if there is none within 500 metres. */
export function nearestHouse(position: LatLng): Required<House> | undefined {
  const houses = streets
    .filter(({ isUnmapped }) => !isUnmapped)
    .flatMap(street => Array.from({ length: street.lastNumber }, (_, i) => ({ street, number: `${i + 1}` })));
  const nearest = minBy(houses, house => metresBetween(position, positionOf(house)));
  return nearest && metresBetween(position, positionOf(nearest)) < 500 ? nearest : undefined;
}

export function addressComponentsOf({ street, number = '' }: House, language: Language) {
  const { name, district, postal_code } = street;
  return {
    street: translate(name, language ?? ''),
    street_number: number,
    postal_code,
    city: translate(['Αθήνα', 'Athens', 'Athen'], language ?? ''),
    region: translate(district, language ?? ''),
  };
}

export function formatAddress(house: House, language: Language): string {
  const { street, street_number, region, postal_code } = addressComponentsOf(house, language);
  return `${`${street} ${street_number}`.trim()}, ${region} ${postal_code}`;
}

/**
 * Returns the delivery address of a house. `pin` is the exact position of the door, if the customer has set it on the
 * map.
 */
export function addressOf(house: House, language: Language, pin?: LatLng): Address {
  const housePosition = house.street.isUnmapped ? undefined : positionOf(house);
  const doorPosition = pin ?? housePosition;
  const nearestToPin = pin && nearestHouse(pin);
  return {
    formatted_address: formatAddress(house, language),
    address_components: {
      ...addressComponentsOf(house, language),
      ...(nearestToPin && {
        region: addressComponentsOf(nearestToPin, language).region,
        user_point_postal_code: nearestToPin.street.postal_code,
      }),
      googleLat: housePosition?.lat,
      googleLng: housePosition?.lng,
    },
    userLat: doorPosition?.lat,
    userLng: doorPosition?.lng,
    unverified: !house.number && !pin,
  };
}
