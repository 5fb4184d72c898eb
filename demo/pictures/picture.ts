import { pictureIcons } from '../data/icons';
import { themes } from '../data/theme';
import { lookUp } from '../server/look-up';
import { ResponseData, svg } from '../server/response-data';
import { icon, placeIcon, shades } from './icons';
import { qr } from './qr';

interface Picture {
  width: number;
  height: number;
  /** Icon names, the main icon first. */
  icons: string[];
  /** File name without aspect ratio and extension. */
  fileName: string;
}

const toSvg = ({ width, height }: Picture, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`;

const background = ({ icons: [main] }: Picture) => {
  const { light, soft } = shades(main);
  return `<radialGradient id="ground" cy=".4" r=".75"><stop stop-color="${light}"/><stop offset="1" stop-color="${soft}"/></radialGradient><rect width="100%" height="100%" fill="url(#ground)"/>`;
};

/**
 * Layouts for one, two and three icons. Each icon has x and y from the centre, size and rotation. Lengths are relative
 * to the picture's shorter side. The last entry of a layout is the front icon.
 */
const layouts = [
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
function drawTile(picture: Picture) {
  const { width, height, icons } = picture;
  const shorterSide = Math.min(width, height);
  const layout = layouts[Math.min(icons.length, 3) - 1];
  const drawnIcons = layout.map(([x, y, size, rotation], i) => {
    const [left, top] = [width / 2 + x * shorterSide, height / 2 + y * shorterSide];
    const shadow = `<ellipse cx="${left}" cy="${top + size * shorterSide * 0.48}" rx="${size * shorterSide * 0.4}" ry="${size * shorterSide * 0.06}" opacity=".1"/>`;
    return shadow + placeIcon(icons[layout.length - 1 - i], left, top, size * shorterSide, rotation);
  });
  return toSvg(picture, background(picture) + drawnIcons.join(''));
}

/** Draws a faint pattern of icons, on which text is readable. */
function drawPattern(picture: Picture) {
  const { width, height, icons } = picture;
  const step = 120;
  const drawnIcons: string[] = [];
  for (let row = 0; row * step * 0.8 < height + step; row++) {
    for (let column = 0; column * step < width + step; column++) {
      const x = column * step + (row % 2) * (step / 2);
      const rotation = ((row * 7 + column * 5) % 9) * 10 - 40;
      drawnIcons.push(placeIcon(icons[(row * 2 + column) % icons.length], x, row * step * 0.8, 46, rotation));
    }
  }
  return toSvg(picture, `${background(picture)}<g opacity=".4">${drawnIcons.join('')}</g>`);
}

/** Positions of the plates: x and y (0 to 1) in the picture, size, rotation. The centre stays free for text. */
const platePositions = [
  [0.02, 0.1, 0.56, -14],
  [1, 0.2, 0.5, 12],
  [-0.04, 0.78, 0.54, 8],
  [1.02, 0.84, 0.6, -10],
];
/** Positions of the ingredients between the plates: x and y (0 to 1) in the picture, size, rotation. */
const ingredientPositions = [
  [0.4, 0.03, 0.15, 20],
  [0.06, 0.42, 0.13, -30],
  [0.95, 0.5, 0.13, 24],
  [0.08, 0.57, 0.1, 40],
  [0.16, 0.985, 0.15, 12],
];

/** Draws a laid table from above, with space for text. The last three icons are ingredients, the others dishes. */
function drawTable(picture: Picture) {
  const { width, height, icons } = picture;
  const shorterSide = Math.min(width, height);
  const [dishes, ingredients] = [icons.slice(0, -3), icons.slice(-3)];
  // On wide pictures the plates are closer to the centre.
  const spread = width > height ? 0.84 : 1;
  const toPixels = ([x, y, size]: number[]) => [(0.5 + (x - 0.5) * spread) * width, y * height, size * shorterSide];

  const shadow = (left: number, top: number, radius: number) =>
    `<circle cx="${left}" cy="${top + radius * 0.12}" r="${radius}" fill="#6b4a2b" opacity=".28" filter="url(#soft)"/>`;
  const drawnPlates = platePositions.map((position, i) => {
    const [left, top, side] = toPixels(position);
    const radius = side / 2;
    const rings = [
      [1, '#fff'],
      [0.76, '#f4eee6'],
      [0.73, '#fdfaf6'],
    ].map(([share, fill]) => `<circle cx="${left}" cy="${top}" r="${radius * Number(share)}" fill="${fill}"/>`);
    return (
      shadow(left, top, radius) +
      rings.join('') +
      placeIcon(dishes[i % dishes.length], left, top, side * 0.6, position[3])
    );
  });
  const drawnIngredients = ingredientPositions.map((position, i) => {
    const [left, top, side] = toPixels(position);
    return (
      shadow(left, top, side * 0.36) + placeIcon(ingredients[i % ingredients.length], left, top, side, position[3])
    );
  });
  const tablecloth =
    '<radialGradient id="cloth" r=".8"><stop stop-color="#fdf6ec"/><stop offset="1" stop-color="#f1dfc8"/></radialGradient>' +
    '<filter id="soft" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="7"/></filter>' +
    '<rect width="100%" height="100%" fill="url(#cloth)"/>';
  return toSvg(picture, tablecloth + drawnIngredients.join('') + drawnPlates.join(''));
}

/** Draws the main icon without a background. */
const drawIcon = (picture: Picture) =>
  toSvg(
    picture,
    placeIcon(picture.icons[0], picture.width / 2, picture.height / 2, Math.min(picture.width, picture.height)),
  );

const darkSuffix = /-?dark$/i;
const capitalize = (name: string) => name.charAt(0).toUpperCase() + name.slice(1);
const fontAttributes = 'font-family="ui-rounded, system-ui, sans-serif" font-weight="800" dominant-baseline="central"';

/** Draws a logo: the icon above the name, in the primary colour of the group. */
function drawLogo(picture: Picture) {
  const { width, height, icons, fileName: group } = picture;
  const colour = lookUp(themes, group)?.['--ion-color-primary'] ?? shades(icons[0]).main;
  const title = `<text x="${width / 2}" y="${height * 0.84}" text-anchor="middle" font-size="${height * 0.17}" fill="${colour}" ${fontAttributes}>${capitalize(group)}</text>`;
  return toSvg(picture, placeIcon(icons[0], width / 2, height * 0.39, height * 0.66) + title);
}

/** Draws a header logo: the icon beside the name. If the file name ends in "dark", the text is white for dark mode. */
function drawHeaderLogo(picture: Picture) {
  const name = picture.fileName.replace(darkSuffix, '');
  const colour = name === picture.fileName ? '#2b2b2b' : '#ffffff';
  const size = { ...picture, width: 80 + name.length * 34, height: 80 };
  const title = `<text x="86" y="42" font-size="50" fill="${colour}" ${fontAttributes}>${capitalize(name)}</text>`;
  return toSvg(size, placeIcon(picture.icons[0], 40, 40, 72) + title);
}

/** Widths of the logos of banks and cards in the app, in pixels. Logos missing here are 35 pixels wide. */
const bankLogoWidths: Record<string, number> = {
  maestro: 55,
  discover: 55,
  american: 88,
  googlepay: 42,
  applepay: 42,
  viva: 50,
  piraeus: 20,
};

/** Colours and texts that replace the logos of banks and cards, which are trademarks. */
const bankLogoLabels: Record<string, [colour: string, word: string]> = {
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

/** Draws the replacement for the logo of a bank or card. The app shows all logos at the same height. */
function drawBankLogo(picture: Picture) {
  const width = 3 * (bankLogoWidths[picture.fileName] ?? 35);
  const [colour, word] = lookUp(bankLogoLabels, picture.fileName) ?? ['#4a5a78', capitalize(picture.fileName)];
  const fontSize = Math.min(33, (width * 1.4) / word.length);
  return toSvg(
    { ...picture, width, height: 70 },
    `<rect width="100%" height="100%" rx="12" fill="${colour}"/><text x="50%" y="36" text-anchor="middle" font-size="${fontSize}" fill="#fff" ${fontAttributes}>${word}</text>`,
  );
}

/** Drawing functions by folder. `drawTile` draws the pictures in all other folders. */
const drawingsByFolder: Record<string, (picture: Picture) => string> = {
  logos: drawLogo,
  header: drawHeaderLogo,
  home: drawTable,
  splashscreen: drawPattern,
  bankicons: drawBankLogo,
  // The file name is the customer's id. The till scans it as a QR code.
  'member-cards': ({ fileName }) => qr(fileName),
  quenvoButtonsImages: drawIcon,
  // The folder contains square icons for buttons and wide pictures of stores.
  storeChangeCatalogButtonsIcons: picture => (picture.width > picture.height ? drawTile(picture) : drawIcon(picture)),
  catalogCategoryAnimationImages: drawIcon,
  categoriesIcons: drawIcon,
  hyperCategoriesIcons: drawIcon,
};

/** WebP image of one pixel, with which the app checks whether the browser supports WebP. */
const webpPixel = Buffer.from(
  'UklGRkAAAABXRUJQVlA4WAoAAAAQAAAAAAAAAAAAQUxQSAIAAAAAAFZQOCAYAAAAMAEAnQEqAQABAAdAliWkAANwAP7vuQAA',
  'base64',
);

const shorterSideLength = 360;

/** Draws the picture for a URL path. The path contains folders, a name and often a size such as "16x9" or "512x512". */
export function drawPicture(path: string[]): ResponseData {
  if (path.at(-1) === 'probe.webp') return { type: 'image/webp', body: webpPixel };
  const [ratio, ratioWidth, ratioHeight] = path.join('/').match(/([1-9]\d*)x([1-9]\d*)/) ?? ['', '1', '1'];
  const scale = shorterSideLength / Math.min(Number(ratioWidth), Number(ratioHeight));
  const segments = path.map(segment =>
    segment
      .replace(/\.\w+$/, '')
      .replace(ratio, '')
      .replace(/[^\w-]|^-|-$/g, ''),
  );
  const fileName = segments.findLast(Boolean) ?? '';
  const icons = lookUp(pictureIcons, fileName.replace(darkSuffix, '')) ?? [fileName];
  const draw = path.map(folder => lookUp(drawingsByFolder, folder)).find(Boolean) ?? drawTile;
  return svg(
    draw({
      width: Math.round(Number(ratioWidth) * scale),
      height: Math.round(Number(ratioHeight) * scale),
      icons: icons.every(icon) ? icons : ['fork-and-knife-with-plate'],
      fileName,
    }),
  );
}
