import type { Point } from './geometry';

type Position = google.maps.LatLngLiteral;

/** Data from the back end for the background of the map. */
export interface Ground {
  streets: { name: string; ends: Position[] }[];
  avenues: Position[][];
  parks: Position[][];
  sea: Position[];
}

interface View {
  zoom: number;
  width: number;
  height: number;
  /** Returns the canvas pixel of a position. */
  toPixel: (position: Position) => Point;
  /** Position of the canvas's upper left corner. */
  corner: Position;
}

const dayColours = {
  land: '#f3efe9',
  house: '#e7e0d7',
  park: '#cfe5c4',
  sea: '#a9d3ec',
  lane: '#ffffff',
  street: '#ffffff',
  kerb: '#dcd3c8',
  name: '#6b6661',
};
const nightColours: typeof dayColours = {
  land: '#212121',
  house: '#2a2a2a',
  park: '#181f18',
  sea: '#0b1a24',
  lane: '#2c2c2c',
  street: '#3c3c3c',
  kerb: '#161616',
  name: '#8a8a8a',
};

/** Size of a block of houses, in degrees. */
const blockSize = { lat: 0.00085, lng: 0.0012 };

/** Draws the background of the map: land, streets, parks and sea. */
export function drawGround(
  context: CanvasRenderingContext2D,
  { streets, avenues, parks, sea }: Ground,
  view: View,
  isDark: boolean,
) {
  const colours = isDark ? nightColours : dayColours;
  const { zoom, width, height, toPixel } = view;
  const trace = (positions: Position[]) => {
    context.beginPath();
    for (const { x, y } of positions.map(toPixel)) context.lineTo(x, y);
  };
  const fill = (positions: Position[], colour: string) => {
    trace(positions);
    context.fillStyle = colour;
    context.fill();
  };
  const stroke = (positions: Position[], colour: string, lineWidth: number) => {
    trace(positions);
    context.strokeStyle = colour;
    context.lineWidth = lineWidth;
    context.stroke();
  };
  // Streets get wider as the user zooms in.
  const pixelsPerMetre = 2 ** (zoom - 17) * 1.06;

  context.lineCap = 'round';
  context.lineJoin = 'round';
  context.fillStyle = colours.land;
  context.fillRect(0, 0, width, height);
  if (zoom >= 14) drawBlocks(context, view, colours, pixelsPerMetre);
  parks.forEach(park => fill(park, colours.park));
  fill(sea, colours.sea);
  const avenueWidth = Math.max(4, 16 * pixelsPerMetre);
  const streetWidth = Math.max(2, 9 * pixelsPerMetre);
  avenues.forEach(points => stroke(points, colours.kerb, avenueWidth + 2));
  streets.forEach(({ ends }) => stroke(ends, colours.kerb, streetWidth + 2));
  avenues.forEach(points => stroke(points, colours.street, avenueWidth));
  streets.forEach(({ ends }) => stroke(ends, colours.street, streetWidth));
  if (zoom < 14) return;
  context.fillStyle = colours.name;
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  context.font = `600 ${zoom < 17 ? 11 : 13}px system-ui, sans-serif`;
  for (const { name, ends } of streets) {
    const [from, to] = ends.map(toPixel);
    const [dx, dy] = [to.x - from.x, to.y - from.y];
    const length = Math.hypot(dx, dy);
    const minLength = context.measureText(name).width + 40;
    if (length < minLength) continue;
    // Long streets show their name several times.
    const repeats = Math.min(12, Math.floor(length / Math.max(minLength, 320)) || 1);
    for (let i = 0; i < repeats; i++) {
      const fraction = (i + 0.5) / repeats;
      context.save();
      context.translate(from.x + dx * fraction, from.y + dy * fraction);
      context.rotate(Math.atan(dy / (dx || 0.001)));
      context.fillText(name, 0, 0);
      context.restore();
    }
  }
}

function drawBlocks(
  context: CanvasRenderingContext2D,
  { toPixel, corner, width, height, zoom }: View,
  colours: typeof dayColours,
  pixelsPerMetre: number,
) {
  const laneWidth = Math.max(1, 6 * pixelsPerMetre);
  const firstCorner = {
    lat: Math.ceil(corner.lat / blockSize.lat) * blockSize.lat,
    lng: Math.floor(corner.lng / blockSize.lng) * blockSize.lng,
  };
  for (let lat = firstCorner.lat, y = 0; y < height; lat -= blockSize.lat) {
    y = toPixel({ lat, lng: firstCorner.lng }).y;
    for (let lng = firstCorner.lng, x = 0; x < width; lng += blockSize.lng) {
      const [start, end] = [toPixel({ lat, lng }), toPixel({ lat: lat - blockSize.lat, lng: lng + blockSize.lng })];
      x = start.x;
      const [innerWidth, innerHeight] = [end.x - start.x - laneWidth, end.y - start.y - laneWidth];
      context.fillStyle = colours.lane;
      context.fillRect(start.x - laneWidth / 2, start.y - laneWidth / 2, end.x - start.x, laneWidth);
      context.fillRect(start.x - laneWidth / 2, start.y - laneWidth / 2, laneWidth, end.y - start.y);
      if (zoom < 17) continue;
      context.fillStyle = colours.house;
      // Draw four houses around a yard. Their sizes vary from block to block.
      const variant = Math.abs(Math.round(lat / blockSize.lat) * 7 + Math.round(lng / blockSize.lng) * 13) % 5;
      const houseWidth = 0.4 + variant * 0.05;
      const gap = 3 * pixelsPerMetre;
      const [left, top] = [start.x + laneWidth / 2 + gap, start.y + laneWidth / 2 + gap];
      for (const [u, v, w, h] of [
        [0, 0, houseWidth, 0.42],
        [houseWidth, 0, 1 - houseWidth, 0.5],
        [0, 0.46, 1 - houseWidth, 0.54],
        [1 - houseWidth, 0.54, houseWidth, 0.46],
      ])
        context.fillRect(
          left + u * innerWidth,
          top + v * innerHeight,
          w * innerWidth - 2 * gap,
          h * innerHeight - 2 * gap,
        );
    }
  }
}
