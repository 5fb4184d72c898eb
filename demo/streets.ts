import { minBy } from 'es-toolkit';
import type { Address } from '../src/core/records/address';
import { metresBetween } from '../src/ordering/address/distance';
import type { LatLng } from '../src/platform/position';
import { searchable } from '../src/ui/texts/searchable';
import { type Street, streets } from './data/streets';
import { say } from './data/words';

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

/** Finds houses by a text such as "Elias Street 12, Koukaki", in any language and also if words are incomplete. */
export function findHouses(text: string): House[] {
  const words = wordsOf(text.split(',')[0]);
  const number = words.find(word => /^\d/.test(word));
  const wanted = words.filter(word => word !== number);
  const fits = (name: string) => wanted.every(word => wordsOf(name).some(part => part.startsWith(word)));
  return streets
    .filter(({ name, last }) => wanted.length && name.some(fits) && Number.parseInt(number ?? '1') <= last)
    .map(street => ({ street, number }));
}

/** Returns the position of a house, or the middle of the street if the number is unknown. */
function pointOf({ street, number }: House): LatLng {
  const { line, last } = street;
  const [from, to] = line;
  const share = number ? Number.parseInt(number) / last : 0.5;
  return { lat: from.lat + (to.lat - from.lat) * share, lng: from.lng + (to.lng - from.lng) * share };
}

/** Returns the nearest house, or `undefined` if there is none within 500 metres. */
export function nearestHouse(point: LatLng): Required<House> | undefined {
  const houses = streets
    .filter(({ unmapped }) => !unmapped)
    .flatMap(street => Array.from({ length: street.last }, (_, i) => ({ street, number: `${i + 1}` })));
  const nearest = minBy(houses, house => metresBetween(point, pointOf(house)));
  return nearest && metresBetween(point, pointOf(nearest)) < 500 ? nearest : undefined;
}

export function partsOf({ street, number = '' }: House, language: Language) {
  const { name, district, postal_code } = street;
  return {
    street: say(name, language ?? ''),
    street_number: number,
    postal_code,
    city: say(['Αθήνα', 'Athens', 'Athen'], language ?? ''),
    region: say(district, language ?? ''),
  };
}

export function lineOf(house: House, language: Language): string {
  const { street, street_number, region, postal_code } = partsOf(house, language);
  return `${`${street} ${street_number}`.trim()}, ${region} ${postal_code}`;
}

/**
 * Returns the delivery address of a house. `pin` is the exact position of the door, if the customer has set it on the
 * map.
 */
export function addressOf(house: House, language: Language, pin?: LatLng): Address {
  const place = house.street.unmapped ? undefined : pointOf(house);
  const door = pin ?? place;
  const beside = pin && nearestHouse(pin);
  return {
    formatted_address: lineOf(house, language),
    address_components: {
      ...partsOf(house, language),
      ...(beside && { region: partsOf(beside, language).region, user_point_postal_code: beside.street.postal_code }),
      googleLat: place?.lat,
      googleLng: place?.lng,
    },
    userLat: door?.lat,
    userLng: door?.lng,
    unverified: !house.number && !pin,
  };
}
