import { lookUp } from '../server/look-up';
import { icon } from './icons';

const frameRate = 60;

type Numbers = number[];
/** Animates a property. Each step consists of a frame's number and the property's value at this frame. */
const keyframes = (...steps: [frame: number, ...value: Numbers][]) => ({
  a: 1,
  k: steps.map(([t, ...s]) => ({ t, s, o: { x: 0.4, y: 0 }, i: { x: 0.6, y: 1 } })),
});
const constant = (...k: Numbers) => ({ a: 0, k: k.length > 1 ? k : k[0] });

const size = 200;
const center = size / 2;

const baseTransform = {
  a: constant(0, 0, 0),
  p: constant(center, center, 0),
  s: constant(100, 100, 100),
  r: constant(0),
  o: constant(100),
};

const animation = (frames: number, layer: object, assets: object[] = []) => ({
  v: '5.7.0',
  fr: frameRate,
  ip: 0,
  op: frames,
  w: size,
  h: size,
  assets,
  layers: [{ ind: 1, ip: 0, op: frames, st: 0, sr: 1, bm: 0, ...layer }],
});

type Motion = Partial<Record<keyof typeof baseTransform, object>>;

const motions = {
  breathe: { s: keyframes([0, 88, 88, 100], [60, 100, 100, 100], [120, 88, 88, 100]) },
  swing: { r: keyframes([0, -9], [60, 9], [120, -9]) },
  hop: {
    p: keyframes([0, 100, 108, 0], [20, 100, 84, 0], [40, 100, 108, 0], [120, 100, 108, 0]),
    s: keyframes([0, 94, 86, 100], [20, 90, 94, 100], [40, 94, 86, 100], [56, 90, 90, 100], [120, 94, 86, 100]),
  },
  ride: {
    p: keyframes([0, 300, 100, 0], [50, 96, 100, 0], [90, 104, 100, 0], [140, -100, 100, 0]),
    r: keyframes([0, 5], [50, -3], [90, 0], [140, 5]),
  },
  pop: { s: keyframes([0, 0, 0, 100], [24, 104, 104, 100], [38, 92, 92, 100], [90, 92, 92, 100]) },
} satisfies Record<string, Motion>;

function animatedIcon(name: string, motion: keyof typeof motions) {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 32 32">${icon(name)}</svg>`;
  const asset = { id: 'icon', w: size, h: size, u: '', p: `data:image/svg+xml;base64,${btoa(svg)}`, e: 1 };
  const ks = { ...baseTransform, a: constant(center, center, 0), s: constant(90, 90, 100), ...motions[motion] };
  const lastFrames = Object.values(motions[motion]).map(({ k }) => k.at(-1)?.t ?? 0);
  return animation(Math.max(...lastFrames), { ty: 2, refId: 'icon', ks }, [asset]);
}

interface Stroke {
  /** Circle or line to draw. */
  shape: object;
  colour: Numbers;
  /** Start of the visible part, in percent of the shape's length. */
  from?: object;
  /** End of the visible part, in percent of the shape's length. */
  to?: object;
}

const strokeShape = ({ shape, colour, from = constant(0), to = constant(100) }: Stroke) => ({
  ty: 'gr',
  it: [
    shape,
    { ty: 'tm', s: from, e: to, o: constant(0), m: 1 },
    { ty: 'st', c: constant(...colour, 1), o: constant(100), w: constant(12), lc: 2, lj: 2 },
    { ty: 'tr', p: constant(0, 0), a: constant(0, 0), s: constant(100, 100), r: constant(0), o: constant(100) },
  ],
});

const circle = { ty: 'el', p: constant(0, 0), s: constant(150, 150), d: 1 };
const polyline = (...v: Numbers[]) => ({
  ty: 'sh',
  ks: { a: 0, k: { c: false, v, i: v.map(() => [0, 0]), o: v.map(() => [0, 0]) } },
});

const green = [0.18, 0.68, 0.4];
const orange = [0.96, 0.55, 0.2];
const red = [0.88, 0.28, 0.28];

const spinner = () =>
  animation(60, {
    ty: 4,
    ks: {
      ...baseTransform,
      r: {
        a: 1,
        k: [
          { t: 0, s: [0], o: { x: 0, y: 0 }, i: { x: 1, y: 1 } },
          { t: 60, s: [360] },
        ],
      },
    },
    shapes: [strokeShape({ shape: circle, colour: orange, to: keyframes([0, 20], [30, 70], [60, 20]) })],
  });

/** Returns an animation that draws a circle, then the strokes of a symbol inside the circle. */
const symbol = (colour: Numbers, ...strokes: object[]) =>
  animation(90, {
    ty: 4,
    ks: baseTransform,
    shapes: [
      ...strokes.map((shape, i) => strokeShape({ shape, colour, to: keyframes([26 + i * 10, 0], [46 + i * 10, 100]) })),
      strokeShape({ shape: circle, colour, to: keyframes([0, 0], [30, 100]) }),
    ],
  });

const checkMark = () => symbol(green, polyline([-34, 2], [-10, 26], [36, -24]));
const crossMark = () => symbol(red, polyline([-24, -24], [24, 24]), polyline([24, -24], [-24, 24]));

const animations: Record<string, () => object> = {
  'spinner-default-1': spinner,
  'success-animation': checkMark,
  'checkmark-reservations-animation': checkMark,
  'cancel-reservations-animation': crossMark,
  'order-canceled-animation': crossMark,
};

/** Icons by name of their animation file, grouped by motion. */
const iconsByMotion: Record<keyof typeof motions, Record<string, string>> = {
  ride: {
    'delivery-info': 'motor-scooter',
    'create-order-animation': 'motor-scooter',
  },
  hop: {
    delivery: 'motor-scooter',
    'car-take-away-animation': 'automobile',
    takeaway: 'shopping-bags',
    'location-animation': 'round-pushpin',
    'gps-stores-loading-animation': 'round-pushpin',
    'new-address-animation': 'house-with-garden',
    'fixed-points-address-animation': 'convenience-store',
    'download-now-android': 'mobile-phone-with-arrow',
    'download-now-ios': 'mobile-phone-with-arrow',
    'favorite-animation': 'red-heart',
    'gift-opens': 'wrapped-gift',
    burger: 'hamburger',
  },
  swing: {
    dinein: 'fork-and-knife-with-plate',
    'dinning-table': 'fork-and-knife-with-plate',
    'swipe-animation': 'backhand-index-pointing-up',
    'general-info-animation': 'bell',
    'deleted-user': 'wastebasket',
    'history-animation': 'hourglass-not-done',
    'no-discount-coupon': 'ticket',
    'discount-coupon': 'ticket',
    'get-coupon': 'admission-tickets',
    'login-get-coupon': 'admission-tickets',
    'coffee-date': 'hot-beverage',
    'coffee-cart-animation': 'hot-beverage',
    'cart-tray-animation': 'bento-box',
    'searching-for-opportunities': 'magnifying-glass-tilted-left',
  },
  breathe: {
    app_suspended: 'sleeping-face',
    'velmora-lottie': 'cloud',
    'velmora-lottie-white': 'cloud',
    'velmora-lottie-dark': 'cloud',
    'location-service-off': 'compass',
    'delivery-info': 'motor-scooter',
    'create-order-failed-preorder-active': 'alarm-clock',
    'profile-animation': 'smiling-face-with-smiling-eyes',
    'profile-animation-dark': 'smiling-face-with-smiling-eyes',
    user: 'smiling-face-with-smiling-eyes',
    'admin-person-animation': 'smiling-face-with-smiling-eyes',
    'login-reservations-animation': 'calendar',
    'no-reservations-animation-1': 'calendar',
    'no-favorites-animation': 'broken-heart',
    'no-orders-animation': 'takeout-box',
    'no-reviews-animation': 'star',
    'review-app': 'star',
    'refer-a-friend': 'handshake',
    'sad-emoji-1': 'pensive-face',
    'wifi-animation-1': 'antenna-bars',
    'shopping-store': 'convenience-store',
    'online-sale': 'shopping-cart',
    'cash-payment': 'euro-banknote',
    'mobile-pos-payment': 'mobile-phone',
    'card-payment': 'credit-card',
    'no-cards-animation': 'credit-card',
    'navigation-to-bank-lottie': 'bank',
  },
  pop: {
    'use-points-success-animation': 'party-popper',
    confetti: 'party-popper',
    'coupon-falling-confetti': 'confetti-ball',
  },
};

for (const [motion, names] of Object.entries(iconsByMotion) as [keyof typeof motions, Record<string, string>][]) {
  for (const [name, iconName] of Object.entries(names)) animations[name] = () => animatedIcon(iconName, motion);
}

export const animationFile = (name: string) => lookUp(animations, name)?.();
