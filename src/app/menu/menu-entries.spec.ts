import { Action, combineReducers } from '@ngrx/store';
import type { Customer } from '../../core/records/customer';
import type { GroupApp } from '../../core/records/group';
import type { Store } from '../../core/records/store';
import { useSettings } from '../../core/settings';
import { SetCurrentStoreId, SetGroupApp, SetSelectedLanguage, SetStores } from '../../core/store/app';
import { SetUser } from '../../core/store/auth';
import { SetCartProducts, SetCustomerActiveCoupons } from '../../core/store/cart';
import { SetShowPaymentCardsAdminOnly } from '../../core/store/checkout';
import { reducers } from '../../core/store/root';
import { menuEntries } from './menu-entries';

const group = (fields: Partial<GroupApp>) => new SetGroupApp({ group: 'harbour', ...fields });
const stores = (...list: Partial<Store>[]) => new SetStores(list.map((store, i) => ({ store_id: `${i}`, ...store })));
const customer = (fields: Partial<Customer> = {}) => new SetUser({ customer_id: 'ann', mobile: '690', ...fields });

const menuFor = (...actions: Action[]) =>
  menuEntries([new SetCurrentStoreId('0'), ...actions].reduce(combineReducers(reducers), undefined)!);

beforeEach(() => useSettings({ affiliateTester: '690' }));

it.each([
  ['a guest', [stores({})], 'homepage catalog deliveryAreas storeSchedule'],
  ['a customer', [stores({}), customer()], 'homepage catalog favoriteProducts orders deliveryAreas storeSchedule'],
  [
    'a guest of a store that sells only favourites',
    [stores({ showOnlyFavoritesCatalog: true })],
    'homepage deliveryAreas storeSchedule',
  ],
  [
    'a customer of a store that sells only favourites',
    [stores({ showOnlyFavoritesCatalog: true }), customer()],
    'homepage catalog orders deliveryAreas storeSchedule',
  ],
  [
    'a customer with several stores to review',
    [stores({ disableDeliveryAreas: true }, {}), customer()],
    'homepage catalog favoriteProducts orders ratings storeSchedule',
  ],
  [
    'a guest of a group in which another store takes reservations',
    [stores({ disableDeliveryAreas: true }, { reservationQuenvoActive: true })],
    'homepage catalog reservations storeSchedule',
  ],
  [
    'an administrator, including payment cards in testing',
    [stores({ disableDeliveryAreas: true }), customer({ admin: true }), new SetShowPaymentCardsAdminOnly(true)],
    'homepage catalog favoriteProducts orders payment-cards storeSchedule',
  ],
  [
    'a guest of a group with all features',
    [
      group({
        affiliateActive: true,
        pointsSystem: true,
        couponsPage: true,
        contestSystemEnabled: true,
        active_loyalty_app: true,
      }),
      stores({ vl_kiosk_app_active: true, reservationQuenvoActive: true, showPaymentTerms: true }),
    ],
    'homepage catalog affiliate kiosk reservations points contests deliveryAreas loyaltySystem storeSchedule payment-terms',
  ],
  [
    'the tester of the unreleased page "affiliate"',
    [group({ affiliateProductionMode: true }), stores({ disableDeliveryAreas: true }), customer()],
    'homepage catalog affiliate favoriteProducts orders storeSchedule',
  ],
  [
    'a customer at a table',
    [
      group({ pointsSystem: true }),
      stores({ showPaymentTerms: true }),
      customer({ only_dinein: true }),
      new SetCartProducts([{ product_id: 'pie', cart_id: '1' }]),
    ],
    'catalog cart orders payment-terms',
  ],
])('the side menu contains only the pages that are available to %s', (_, actions, keys) => {
  expect(
    menuFor(...actions)
      .map(({ key }) => key)
      .join(' '),
  ).toBe(keys);
});

it('the side menu shows the numbers of cart items and active coupons as badges', () => {
  const entries = menuFor(
    group({ couponsPage: true }),
    stores({}),
    customer(),
    new SetCartProducts([
      { product_id: 'pie', cart_id: '1', quantity: 3 },
      { product_id: 'ham', cart_id: '2', quantity: 0.4, enable_quantity_step: true, quantity_step: 0.1 },
      { product_id: 'bag', cart_id: '3', quantity: 2, disable_qty: true },
    ]),
    new SetCustomerActiveCoupons([
      { timestamp: 1, status: 'active' },
      { timestamp: 2, status: 'used' },
      { timestamp: 3, status: 'active' },
    ]),
  );
  const badge = (key: string) => entries.find(entry => entry.key === key)?.badge;
  expect([badge('cart'), badge('discount-coupons'), badge('orders')]).toEqual([5, 2, undefined]);
});

it("the side menu uses the group's own name for the catalog page if it exists in the selected language", () => {
  const design_settings = {
    sideCatalogMenuButtonCustomTextEnabled: true,
    sideCatalogMenuButtonCustomText: { en: 'OUR PIES' },
  };
  const name = (language: string) =>
    menuFor(group({ design_settings }), stores({}), new SetSelectedLanguage(language)).find(
      ({ key }) => key === 'catalog',
    )?.text;
  expect([name('en'), name('de')]).toEqual(['OUR PIES', 'pages.catalog']);
});

it("the side menu names the page for friends in the group's main language if a translation is missing", () => {
  const affiliateSideMenuTitle = { el: 'Φέρε έναν φίλο' };
  const settings = { affiliateActive: true, affiliateSideMenuTitle, languages: [{ code: 'el', qv_base: true }] };
  const entries = menuFor(group(settings), stores({}), new SetSelectedLanguage('de'));
  expect(entries.find(({ key }) => key === 'affiliate')?.text).toBe('Φέρε έναν φίλο');
});
