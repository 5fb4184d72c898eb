import { metresBetween } from '../../src/ordering/address/distance';

export type Place = LatLng | google.maps.LatLngLiteral;

export class LatLng {
  private readonly place: google.maps.LatLngLiteral;

  constructor(lat: number | google.maps.LatLngLiteral, lng = 0) {
    this.place = typeof lat === 'number' ? { lat, lng } : { ...lat };
  }

  lat = () => this.place.lat;
  lng = () => this.place.lng;
  toJSON = () => ({ ...this.place });
  equals = (other: Place) => this.lat() === literal(other).lat && this.lng() === literal(other).lng;
}

export const literal = (place: Place): google.maps.LatLngLiteral =>
  'toJSON' in place ? place.toJSON() : { lat: Number(place.lat), lng: Number(place.lng) };

export class LatLngBounds {
  private south = 90;
  private north = -90;
  private west = 180;
  private east = -180;

  constructor(...corners: (Place | undefined)[]) {
    corners.forEach(corner => corner && this.extend(corner));
  }

  extend(place: Place) {
    const { lat, lng } = literal(place);
    this.south = Math.min(this.south, lat);
    this.north = Math.max(this.north, lat);
    this.west = Math.min(this.west, lng);
    this.east = Math.max(this.east, lng);
    return this;
  }

  contains(place: Place) {
    const { lat, lng } = literal(place);
    return lat >= this.south && lat <= this.north && lng >= this.west && lng <= this.east;
  }

  isEmpty = () => this.south > this.north;
  getSouthWest = () => new LatLng(this.south, this.west);
  getNorthEast = () => new LatLng(this.north, this.east);
  getCenter = () => new LatLng((this.south + this.north) / 2, (this.west + this.east) / 2);
}

export class Point {
  constructor(
    readonly x: number,
    readonly y: number,
  ) {}
}

export class Size {
  constructor(
    readonly width: number,
    readonly height: number,
  ) {}
}

const sizeAt = (zoom: number) => 256 * 2 ** zoom;

/** Returns the pixel of a position on a Mercator map of the whole world. */
export function project({ lat, lng }: google.maps.LatLngLiteral, zoom: number): Point {
  const north = Math.log(Math.tan(Math.PI / 4 + (lat * Math.PI) / 360));
  return new Point(sizeAt(zoom) * (lng / 360 + 0.5), sizeAt(zoom) * (0.5 - north / (2 * Math.PI)));
}

export function unproject({ x, y }: Point, zoom: number): google.maps.LatLngLiteral {
  const north = (0.5 - y / sizeAt(zoom)) * 2 * Math.PI;
  return { lat: (Math.atan(Math.sinh(north)) * 180) / Math.PI, lng: (x / sizeAt(zoom) - 0.5) * 360 };
}

export const spherical = {
  computeDistanceBetween: (from: Place, to: Place) => metresBetween(literal(from), literal(to)),
};
