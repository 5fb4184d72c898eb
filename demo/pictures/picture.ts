import { pictureIcons } from '../data/icons';
import { themes } from '../data/theme';
import { own } from '../server/own';
import { Reply, svg } from '../server/reply';
import { icon, placed, shades } from './icons';
import { qr } from './qr';

interface Picture {
  width: number;
  height: number;
  /** Icon names, the main icon first. */
  icons: string[];
  /** File name without aspect ratio and extension. */
  name: string;
}

const frame = ({ width, height }: Picture, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`;

const ground = ({ icons: [main] }: Picture) => {
  const { light, soft } = shades(main);
  return `<radialGradient id="ground" cy=".4" r=".75"><stop stop-color="${light}"/><stop offset="1" stop-color="${soft}"/></radialGradient><rect width="100%" height="100%" fill="url(#ground)"/>`;
};

/**
 * Layouts for one, two or three icons, from back to front: x and y from the centre, size, rotation. Lengths are
 * relative to the picture's shorter side.
 */
const groupings = [
  [[0, 0, 0.74, 0]],
  [
    [0.3, -0.04, 0.54, 10],
    [-0.18, 0.03, 0.7, -6],
  ],
  [
    [-0.38, -0.05, 0.46, -12],
    [0.38, -0.05, 0.46, 12],
    [0, 0.03, 0.7, 0],
  ],
];

/** Draws up to three icons on a tinted background. */
function tile(picture: Picture) {
  const { width, height, icons } = picture;
  const short = Math.min(width, height);
  const places = groupings[Math.min(icons.length, 3) - 1];
  const food = places.map(([x, y, size, turn], i) => {
    const [left, top] = [width / 2 + x * short, height / 2 + y * short];
    const shadow = `<ellipse cx="${left}" cy="${top + size * short * 0.48}" rx="${size * short * 0.4}" ry="${size * short * 0.06}" opacity=".1"/>`;
    return shadow + placed(icons[places.length - 1 - i], left, top, size * short, turn);
  });
  return frame(picture, ground(picture) + food.join(''));
}

/** Draws a faint pattern of icons, on which text is readable. */
function pattern(picture: Picture) {
  const { width, height, icons } = picture;
  const step = 120;
  const food: string[] = [];
  for (let row = 0; row * step * 0.8 < height + step; row++) {
    for (let column = 0; column * step < width + step; column++) {
      const x = column * step + (row % 2) * (step / 2);
      const turn = ((row * 7 + column * 5) % 9) * 10 - 40;
      food.push(placed(icons[(row * 2 + column) % icons.length], x, row * step * 0.8, 46, turn));
    }
  }
  return frame(picture, `${ground(picture)}<g opacity=".4">${food.join('')}</g>`);
}

/** Plates around the empty centre of the table: x and y relative to width and height, size, rotation. */
const plates = [
  [0.02, 0.1, 0.56, -14],
  [1, 0.2, 0.5, 12],
  [-0.04, 0.78, 0.54, 8],
  [1.02, 0.84, 0.6, -10],
];
/** Ingredients between the plates, in the same format. */
const crumbs = [
  [0.4, 0.03, 0.15, 20],
  [0.06, 0.42, 0.13, -30],
  [0.95, 0.5, 0.13, 24],
  [0.08, 0.57, 0.1, 40],
  [0.16, 0.985, 0.15, 12],
];

/** Draws a laid table from above, with space for text. The last three icons are ingredients, the others dishes. */
function table(picture: Picture) {
  const { width, height, icons } = picture;
  const short = Math.min(width, height);
  const [dishes, bits] = [icons.slice(0, -3), icons.slice(-3)];
  // On wide pictures the plates are closer to the centre.
  const reach = width > height ? 0.84 : 1;
  const at = ([x, y, size]: number[]) => [(0.5 + (x - 0.5) * reach) * width, y * height, size * short];

  const shadow = (left: number, top: number, radius: number) =>
    `<circle cx="${left}" cy="${top + radius * 0.12}" r="${radius}" fill="#6b4a2b" opacity=".28" filter="url(#soft)"/>`;
  const laid = plates.map((place, i) => {
    const [left, top, side] = at(place);
    const radius = side / 2;
    const china = [
      [1, '#fff'],
      [0.76, '#f4eee6'],
      [0.73, '#fdfaf6'],
    ].map(([share, fill]) => `<circle cx="${left}" cy="${top}" r="${radius * Number(share)}" fill="${fill}"/>`);
    return (
      shadow(left, top, radius) + china.join('') + placed(dishes[i % dishes.length], left, top, side * 0.6, place[3])
    );
  });
  const strewn = crumbs.map((place, i) => {
    const [left, top, side] = at(place);
    return shadow(left, top, side * 0.36) + placed(bits[i % bits.length], left, top, side, place[3]);
  });
  const cloth =
    '<radialGradient id="cloth" r=".8"><stop stop-color="#fdf6ec"/><stop offset="1" stop-color="#f1dfc8"/></radialGradient>' +
    '<filter id="soft" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="7"/></filter>' +
    '<rect width="100%" height="100%" fill="url(#cloth)"/>';
  return frame(picture, cloth + strewn.join('') + laid.join(''));
}

/** Draws the main icon without a background. */
const plain = (picture: Picture) =>
  frame(
    picture,
    placed(picture.icons[0], picture.width / 2, picture.height / 2, Math.min(picture.width, picture.height)),
  );

const dark = /-?dark$/i;
const capital = (name: string) => name.charAt(0).toUpperCase() + name.slice(1);
const letters = 'font-family="ui-rounded, system-ui, sans-serif" font-weight="800" dominant-baseline="central"';

/** Draws a logo: the icon above the name, in the primary colour of the group. */
function emblem(picture: Picture) {
  const { width, height, icons, name } = picture;
  const colour = own(themes, name)?.['--ion-color-primary'] ?? shades(icons[0]).main;
  const title = `<text x="${width / 2}" y="${height * 0.84}" text-anchor="middle" font-size="${height * 0.17}" fill="${colour}" ${letters}>${capital(name)}</text>`;
  return frame(picture, placed(icons[0], width / 2, height * 0.39, height * 0.66) + title);
}

/** Draws a header logo: the icon beside the name. If the file name ends in "dark", the text is white for dark mode. */
function banner(picture: Picture) {
  const name = picture.name.replace(dark, '');
  const colour = name === picture.name ? '#2b2b2b' : '#ffffff';
  const size = { ...picture, width: 80 + name.length * 34, height: 80 };
  const title = `<text x="86" y="42" font-size="50" fill="${colour}" ${letters}>${capital(name)}</text>`;
  return frame(size, placed(picture.icons[0], 40, 40, 72) + title);
}

/** Widths in pixels at which the app shows these logos; all others are 35 pixels wide. */
const cardWidths: Record<string, number> = {
  maestro: 55,
  discover: 55,
  american: 88,
  googlepay: 42,
  applepay: 42,
  viva: 50,
  piraeus: 20,
};

/** Colours and texts that replace the logos of banks and cards, which are trademarks. */
const signs: Record<string, [colour: string, word: string]> = {
  visa: ['#2457c5', 'VISA'],
  mastercard: ['#b8431a', 'MC'],
  maestro: ['#0f8075', 'Maestro'],
  paypal: ['#5b45b0', 'PayPal'],
  googlepay: ['#2f7d4f', 'G Pay'],
  applepay: ['#3b4350', 'A Pay'],
  viva: ['#2b2b2b', 'Viva'],
  eurobank: ['#a8324a', 'EB'],
  piraeus: ['#8f6208', 'Π'],
};

/** Draws the replacement for the logo of a bank or card. The app shows all of them at the same height. */
function card(picture: Picture) {
  const width = 3 * (cardWidths[picture.name] ?? 35);
  const [colour, word] = own(signs, picture.name) ?? ['#4a5a78', capital(picture.name)];
  const fontSize = Math.min(33, (width * 1.4) / word.length);
  return frame(
    { ...picture, width, height: 70 },
    `<rect width="100%" height="100%" rx="12" fill="${colour}"/><text x="50%" y="36" text-anchor="middle" font-size="${fontSize}" fill="#fff" ${letters}>${word}</text>`,
  );
}

/** Drawing functions by folder. Pictures in other folders are drawn by `tile`. */
const folders: Record<string, (picture: Picture) => string> = {
  logos: emblem,
  header: banner,
  home: table,
  splashscreen: pattern,
  bankicons: card,
  // QR code with the customer's id, for the till.
  'member-cards': ({ name }) => qr(name),
  quenvoButtonsImages: plain,
  // The folder contains square icons for buttons and wide pictures of stores.
  storeChangeCatalogButtonsIcons: picture => (picture.width > picture.height ? tile(picture) : plain(picture)),
  catalogCategoryAnimationImages: plain,
  categoriesIcons: plain,
  hyperCategoriesIcons: plain,
};

/** WebP image of one pixel, with which the app checks whether the browser supports WebP. */
const webpPixel = Buffer.from(
  'UklGRkAAAABXRUJQVlA4WAoAAAAQAAAAAAAAAAAAQUxQSAIAAAAAAFZQOCAYAAAAMAEAnQEqAQABAAdAliWkAANwAP7vuQAA',
  'base64',
);

const short = 360;

/** Draws the picture for a URL path: folders, a name, and anywhere a size such as "16x9" or "512x512". */
export function picture(path: string[]): Reply {
  if (path.at(-1) === 'probe.webp') return { type: 'image/webp', body: webpPixel };
  const [shape, across, down] = path.join('/').match(/([1-9]\d*)x([1-9]\d*)/) ?? ['', '1', '1'];
  const scale = short / Math.min(Number(across), Number(down));
  const words = path.map(word =>
    word
      .replace(/\.\w+$/, '')
      .replace(shape, '')
      .replace(/[^\w-]|^-|-$/g, ''),
  );
  const name = words.findLast(Boolean) ?? '';
  const wanted = own(pictureIcons, name.replace(dark, '')) ?? [name];
  const draw = path.map(folder => own(folders, folder)).find(Boolean) ?? tile;
  return svg(
    draw({
      width: Math.round(Number(across) * scale),
      height: Math.round(Number(down) * scale),
      icons: wanted.every(icon) ? wanted : ['fork-and-knife-with-plate'],
      name,
    }),
  );
}
