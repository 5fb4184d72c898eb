import type { GroupApp, GroupDesign } from '../core/records/group';
import type { Order } from '../core/records/order';
import type { Store } from '../core/records/store';
import type { Visitor } from '../core/store/selectors';
import { homeLayout, offersFor } from './layout';

const group = (settings: Partial<GroupApp> = {}): GroupApp => ({
  group: 'harbour',
  logosImages: [{ fileName: 'logo.png', selected: true }],
  ...settings,
});
const noLogo = { logosImages: [] };
const slider = { homepage_upper_slider_active: true, homeUpperSliderImages: [{ fileName: 'offer.png' }] };
const emptySlider = { ...slider, homeUpperSliderImages: [] };
const layoutOf = (width: number, height: number, settings: Partial<GroupApp>, stores: Store[] = [], store?: Store) => {
  const groupApp = group(settings);
  return homeLayout({ width, height }, groupApp, { offers: groupApp.homeUpperSliderImages, stores, store });
};
const points = { pointsSystem: true };
const pictures = { images_select_store_quenvo: true };
const customButtons = (first: boolean, second: boolean): { design_settings: GroupDesign } => ({
  design_settings: {
    customHomepageButtons: { active: true, button_one: { active: first }, button_two: { active: second } },
  },
});
const [pier, station, market]: Store[] = [{ store_id: 'pier' }, { store_id: 'station' }, { store_id: 'market' }];

type Case<T> = [width: number, height: number, settings: Partial<GroupApp>, expected: T];

it.each([
  [400, 549, {}, { width: 180 }],
  [400, 550, {}, { width: 240 }],
  [400, 751, {}, { width: 350 }],
  [400, 450, {}, { width: 0 }],
  [400, 590, customButtons(true, false), { width: 0 }],
  [400, 591, customButtons(false, true), { width: 230 }],
  [400, 619, customButtons(true, true), { width: 0 }],
  [400, 620, customButtons(true, true), { width: 220 }],
  [330, 800, points, { space: 70 }],
  [331, 520, points, { space: 70 }],
  [331, 521, points, { width: 180 }],
  [400, 789, { ...points, ...customButtons(true, false) }, { width: 260 }],
  [400, 855, { ...points, ...customButtons(true, true) }, { width: 350 }],
  [1024, 800, pictures, { width: 0 }],
  [1024, 801, pictures, { width: 190 }],
  [700, 751, pictures, { width: 350 }],
  [1024, 800, { ...pictures, ...noLogo }, { space: 250 }],
  [400, 520, noLogo, { space: 75 }],
  [400, 521, noLogo, { space: 150 }],
  [400, 800, { doNotShowHomeLogo: true }, {}],
  [400, 800, slider, { space: 0 }],
  [400, 800, { ...slider, ...points }, { space: 100 }],
  [400, 800, customButtons(true, true), { width: 350 }],
] as Case<object>[])(
  'in a window of %i by %i pixels with the settings %j, returns the space for the logo: %j',
  (width, height, settings, expected) => {
    expect(layoutOf(width, height, settings).logo).toEqual(expected);
  },
);

it.each([
  [1024, 651, pictures, { display: 'pictures', span: 3 }],
  [701, 650, pictures, null],
  [700, 650, pictures, { display: 'buttons', icons: true }],
  [400, 639, {}, { display: 'buttons', icons: false }],
  [400, 600, {}, null],
  [1024, 800, points, null],
  [1024, 800, slider, null],
  [1024, 800, emptySlider, { display: 'buttons', icons: true }],
  [1024, 800, { store_change_catalog_buttons: false }, null],
] as Case<object | null>[])(
  'in a window of %i by %i pixels with the settings %j, returns the layout of the store buttons: %j',
  (width, height, settings, expected) => {
    const buttonsFor = (store?: Store, stores = [pier, station, market]) =>
      layoutOf(width, height, { store_change_catalog_buttons: true, ...settings }, stores, store).storeButtons;
    expect(buttonsFor(pier)).toEqual(expected);
    expect(buttonsFor()).toBeNull();
    expect(buttonsFor(pier, [pier])).toBeNull();
    expect(buttonsFor({ ...pier, virtual_store_change_hyper_categories_buttons: true })).toBeNull();
  },
);

it.each([
  [950, 6],
  [951, 4],
  [1249, 4],
  [1250, 3],
])(
  'in a window %i pixels wide, returns the width of each of two store pictures in a grid of 12 columns: %i',
  (width, span) => {
    const settings = { store_change_catalog_buttons: true, ...pictures };
    expect(layoutOf(width, 900, settings, [pier, station], pier).storeButtons).toEqual({ display: 'pictures', span });
  },
);

it.each([
  [400, 799, { ...slider, ...customButtons(true, true) }, false],
  [400, 800, { ...slider, ...customButtons(true, true) }, true],
  [400, 649, { ...emptySlider, ...customButtons(true, false) }, false],
  [400, 650, { ...emptySlider, ...customButtons(true, false) }, true],
  [400, 500, customButtons(true, true), true],
  [400, 500, { ...slider, ...customButtons(false, false) }, true],
  [400, 800, { design_settings: { simplified_homepage: true } }, false],
] as Case<boolean>[])(
  'in a window of %i by %i pixels with the settings %j, returns whether to show the points card: %j',
  (width, height, settings, shown) => {
    expect(layoutOf(width, height, { ...points, ...settings }).showsPoints).toBe(shown);
    expect(layoutOf(width, height, settings).showsPoints).toBe(false);
  },
);

it.each([
  [1499, 800, { ...emptySlider, headerLogo: 'logo.png' }, true],
  [1500, 800, { ...emptySlider, headerLogo: 'logo.png' }, false],
  [1499, 800, { headerLogo: 'logo.png' }, false],
] as Case<boolean>[])(
  'in a window of %i by %i pixels with the settings %j, returns whether to show the header logo: %j',
  (width, height, settings, shown) => {
    expect(layoutOf(width, height, settings).showsHeaderLogo).toBe(shown);
  },
);

it.each([
  [490, {}, false],
  [491, {}, true],
  [520, points, false],
  [521, points, true],
])(
  'in a window %i pixels high with the settings %j, returns whether to show buttons added by the group: %j',
  (height, settings, shown) => {
    expect(layoutOf(400, height, settings).showsCustomButtons).toBe(shown);
  },
);

it.each([
  [501, 620, null],
  [501, 621, 'wide'],
  [500, 581, 'medium'],
  [500, 580, null],
  [391, 581, 'medium'],
  [390, 600, null],
  [390, 601, 'narrow'],
])(
  'in a window of %i by %i pixels, returns the size of the slider, or null if the logo replaces it: %s',
  (width, height, size) => {
    const { slider: shownSize, logo } = layoutOf(width, height, slider);
    expect(shownSize).toBe(size);
    expect(!!logo?.width).toBe(!size);
    expect(homeLayout({ width, height }, group(slider)).slider, 'while the offers are unknown').toBe(size);
    expect(homeLayout({ width, height }, group(slider), { offers: [] })).toMatchObject({
      slider: null,
      logo: { width: 240 },
    });
  },
);

it.each([
  ['unknown', 1, 1, []],
  ['guest', null, null, ['all', 'new', 'kiosk']],
  ['customer', null, null, undefined],
  ['customer', 0, null, undefined],
  ['customer', 0, 0, ['all', 'new', 'kiosk']],
  ['customer', 1, 0, ['all', 'kiosk']],
  ['customer', 0, 1, ['all', 'new']],
  ['customer', 1, 1, ['all']],
] as [Visitor, number | null, number | null, string[] | undefined][])(
  'for the visitor "%s" with %s app orders and %s kiosk orders, returns the offers %j',
  (visitor, orders, kioskOrders, expected) => {
    const listOf = (count: number | null) => (count === null ? null : Array<Order>(count).fill({} as Order));
    const pastOrders = { orders: listOf(orders), kioskOrders: listOf(kioskOrders) };
    const homeUpperSliderImages = [
      { fileName: 'all' },
      { fileName: 'new', new_customers: true },
      { fileName: 'kiosk', new_kiosk_customers: true },
    ];
    const fileNames = (active: boolean) =>
      offersFor(visitor, pastOrders, group({ homeUpperSliderImages, homepage_upper_slider_active: active }))?.map(
        ({ fileName }) => fileName,
      );
    expect(fileNames(true)).toEqual(expected);
    expect(fileNames(false)).toEqual([]);
  },
);

it.each([[[]], [[{ fileName: 'new', new_customers: true }]]])(
  'keeps no place free for the offers %j while the orders of the customer are unknown',
  homeUpperSliderImages => {
    const settings = group({ ...slider, homeUpperSliderImages });
    expect(offersFor('customer', { orders: null, kioskOrders: null }, settings)).toEqual([]);
  },
);
