export type Position = LatLng | google.maps.LatLngLiteral;

export class LatLng {
  private readonly value: google.maps.LatLngLiteral;

  constructor(lat: number | google.maps.LatLngLiteral, lng = 0) {
    this.value = typeof lat === 'number' ? { lat, lng } : { ...lat };
  }

  lat = () => this.value.lat;
  lng = () => this.value.lng;
  toJSON = () => ({ ...this.value });
}

export const toLiteral = (position: Position): google.maps.LatLngLiteral =>
  'toJSON' in position ? position.toJSON() : { lat: Number(position.lat), lng: Number(position.lng) };

export class LatLngBounds {
  private south = 90;
  private north = -90;
  private west = 180;
  private east = -180;

  constructor(...corners: (Position | undefined)[]) {
    corners.forEach(corner => corner && this.extend(corner));
  }

  extend(position: Position) {
    const { lat, lng } = toLiteral(position);
    this.south = Math.min(this.south, lat);
    this.north = Math.max(this.north, lat);
    this.west = Math.min(this.west, lng);
    this.east = Math.max(this.east, lng);
    return this;
  }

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

const worldSize = (zoom: number) => 256 * 2 ** zoom;

/** Returns the pixel of a position on a Mercator map of the whole world. */
export function project({ lat, lng }: google.maps.LatLngLiteral, zoom: number): Point {
  const mercatorY = Math.log(Math.tan(Math.PI / 4 + (lat * Math.PI) / 360));
  return new Point(worldSize(zoom) * (lng / 360 + 0.5), worldSize(zoom) * (0.5 - mercatorY / (2 * Math.PI)));
}

export function unproject({ x, y }: Point, zoom: number): google.maps.LatLngLiteral {
  const mercatorY = (0.5 - y / worldSize(zoom)) * 2 * Math.PI;
  return { lat: (Math.atan(Math.sinh(mercatorY)) * 180) / Math.PI, lng: (x / worldSize(zoom) - 0.5) * 360 };
}
