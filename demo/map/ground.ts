import type { Point } from './geometry';

type Place = google.maps.LatLngLiteral;

/** Streets, parks and sea from the back end. */
export interface Ground {
  streets: { name: string; line: Place[] }[];
  avenues: Place[][];
  parks: Place[][];
  sea: Place[];
}

interface View {
  zoom: number;
  width: number;
  height: number;
  /** Returns the canvas pixel of a position. */
  at: (place: Place) => Point;
  /** Position of the canvas's upper left corner. */
  corner: Place;
}

const day = {
  land: '#f3efe9',
  house: '#e7e0d7',
  park: '#cfe5c4',
  sea: '#a9d3ec',
  lane: '#ffffff',
  street: '#ffffff',
  kerb: '#dcd3c8',
  name: '#6b6661',
};
const night: typeof day = {
  land: '#212121',
  house: '#2a2a2a',
  park: '#181f18',
  sea: '#0b1a24',
  lane: '#2c2c2c',
  street: '#3c3c3c',
  kerb: '#161616',
  name: '#8a8a8a',
};

/** Size of the blocks between the unnamed lanes, in degrees. */
const block = { lat: 0.00085, lng: 0.0012 };

/** Draws the background of the map: land, streets, parks and sea. */
export function drawGround(
  pen: CanvasRenderingContext2D,
  { streets, avenues, parks, sea }: Ground,
  view: View,
  dark: boolean,
) {
  const tones = dark ? night : day;
  const { zoom, width, height, at } = view;
  const trace = (places: Place[]) => {
    pen.beginPath();
    for (const { x, y } of places.map(at)) pen.lineTo(x, y);
  };
  const fill = (places: Place[], tone: string) => {
    trace(places);
    pen.fillStyle = tone;
    pen.fill();
  };
  const line = (places: Place[], tone: string, thick: number) => {
    trace(places);
    pen.strokeStyle = tone;
    pen.lineWidth = thick;
    pen.stroke();
  };
  // Pixels per metre, so that streets get wider with the zoom.
  const metre = 2 ** (zoom - 17) * 1.06;

  pen.lineCap = 'round';
  pen.lineJoin = 'round';
  pen.fillStyle = tones.land;
  pen.fillRect(0, 0, width, height);
  if (zoom >= 14) drawBlocks(pen, view, tones, metre);
  parks.forEach(park => fill(park, tones.park));
  fill(sea, tones.sea);
  const wide = Math.max(4, 16 * metre);
  const thick = Math.max(2, 9 * metre);
  avenues.forEach(way => line(way, tones.kerb, wide + 2));
  streets.forEach(({ line: way }) => line(way, tones.kerb, thick + 2));
  avenues.forEach(way => line(way, tones.street, wide));
  streets.forEach(({ line: way }) => line(way, tones.street, thick));
  if (zoom < 14) return;
  pen.fillStyle = tones.name;
  pen.textAlign = 'center';
  pen.textBaseline = 'middle';
  pen.font = `600 ${zoom < 17 ? 11 : 13}px system-ui, sans-serif`;
  for (const { name, line: way } of streets) {
    const [from, to] = way.map(at);
    const [dx, dy] = [to.x - from.x, to.y - from.y];
    const length = Math.hypot(dx, dy);
    const room = pen.measureText(name).width + 40;
    if (length < room) continue;
    // Long streets repeat their name.
    const times = Math.min(12, Math.floor(length / Math.max(room, 320)) || 1);
    for (let i = 0; i < times; i++) {
      const share = (i + 0.5) / times;
      pen.save();
      pen.translate(from.x + dx * share, from.y + dy * share);
      pen.rotate(Math.atan(dy / (dx || 0.001)));
      pen.fillText(name, 0, 0);
      pen.restore();
    }
  }
}

function drawBlocks(
  pen: CanvasRenderingContext2D,
  { at, corner, width, height, zoom }: View,
  tones: typeof day,
  metre: number,
) {
  const lane = Math.max(1, 6 * metre);
  const first = {
    lat: Math.ceil(corner.lat / block.lat) * block.lat,
    lng: Math.floor(corner.lng / block.lng) * block.lng,
  };
  for (let lat = first.lat, y = 0; y < height; lat -= block.lat) {
    y = at({ lat, lng: first.lng }).y;
    for (let lng = first.lng, x = 0; x < width; lng += block.lng) {
      const [start, end] = [at({ lat, lng }), at({ lat: lat - block.lat, lng: lng + block.lng })];
      x = start.x;
      const [wide, high] = [end.x - start.x - lane, end.y - start.y - lane];
      pen.fillStyle = tones.lane;
      pen.fillRect(start.x - lane / 2, start.y - lane / 2, end.x - start.x, lane);
      pen.fillRect(start.x - lane / 2, start.y - lane / 2, lane, end.y - start.y);
      if (zoom < 17) continue;
      pen.fillStyle = tones.house;
      // Four houses around a yard, whose sizes vary from block to block.
      const seed = Math.abs(Math.round(lat / block.lat) * 7 + Math.round(lng / block.lng) * 13) % 5;
      const split = 0.4 + seed * 0.05;
      const gap = 3 * metre;
      const [left, top] = [start.x + lane / 2 + gap, start.y + lane / 2 + gap];
      for (const [u, v, w, h] of [
        [0, 0, split, 0.42],
        [split, 0, 1 - split, 0.5],
        [0, 0.46, 1 - split, 0.54],
        [1 - split, 0.54, split, 0.46],
      ])
        pen.fillRect(left + u * wide, top + v * high, w * wide - 2 * gap, h * high - 2 * gap);
    }
  }
}
