import { combineReducers } from '@ngrx/store';
import type { InvoiceData } from '../core/records/invoice';
import { SetCurrentStoreId, SetGroupApp, SetStores } from '../core/store/app';
import { SetLoginState, SetUser } from '../core/store/auth';
import { SetCustomerPricelist } from '../core/store/catalog';
import { SetSelectedInvoice } from '../core/store/checkout';
import { SetDineIn } from '../core/store/delivery';
import { reducers } from '../core/store/root';
import { type AccessConditions, requiredDataFor, catalogAccessOf } from './catalog-access';

const { isSignedIn, hasCustomerPrices, ordersForCompany, showsOnlyFavourites } = {
  isSignedIn: { isSignedIn: true },
  hasCustomerPrices: { hasCustomerPrices: true },
  ordersForCompany: { ordersForCompany: true },
  showsOnlyFavourites: { showsOnlyFavourites: true },
};

it.each<[Partial<AccessConditions>, string]>([
  [{ ...hasCustomerPrices, ...isSignedIn, ...ordersForCompany }, 'company prices'],
  [{ ...hasCustomerPrices, ...isSignedIn, ...ordersForCompany, ...showsOnlyFavourites }, 'company prices favourites'],
  [{ ...hasCustomerPrices, ...isSignedIn, ...showsOnlyFavourites }, 'prices favourites'],
  [{ ...hasCustomerPrices, ...isSignedIn }, 'prices'],
  [{ ...hasCustomerPrices }, ''],
  [{ ...ordersForCompany, ...showsOnlyFavourites }, 'company favourites'],
  [{ ...ordersForCompany, ...isSignedIn }, ''],
  [{ ...showsOnlyFavourites, ...isSignedIn }, 'favourites'],
  [{ ...isSignedIn }, ''],
  [{}, ''],
])(
  'returns which data of the customer the catalog needs before it can be shown: %j needs "%s"',
  (conditions, requiredData) => {
    const nobody = { isSignedIn: false, hasCustomerPrices: false, ordersForCompany: false, showsOnlyFavourites: false };
    expect(requiredDataFor({ ...nobody, ...conditions }).join(' ')).toBe(requiredData);
  },
);

it('shows guests who share the account of a table neither points nor preorders', () => {
  const state = [
    new SetGroupApp({ group: 'harbour', pointsSystem: true }),
    new SetStores([{ store_id: 'cafe', preorderActive: true }]),
    new SetCurrentStoreId('cafe'),
    new SetUser({ customer_id: 'table', mobile: '', only_dinein: true }),
    new SetDineIn(true),
  ].reduce(combineReducers(reducers), undefined)!;
  expect(catalogAccessOf(state)).toMatchObject({ group: { pointsSystem: false }, store: { preorderActive: false } });
});

describe('at a store that sells to companies', () => {
  const coded: InvoiceData = { vatNumber: '1', migration_customer_id: 'cafe' };
  const plain: InvoiceData = { vatNumber: '2' };
  const cellar = {
    store_id: 'cellar',
    vatBasedCustomerProductsActive: true,
    enable_customer_pricelists: true,
    enable_customer_pricelists_quenvo: true,
  };

  it.each([
    ['nothing until the customer has selected a company', false, null, null],
    [
      'the common catalog for a company without a `migration_customer_id`',
      false,
      plain,
      expect.objectContaining({ customerPricelist: [] }),
    ],
    ['no favourites for a company without a `migration_customer_id`', true, plain, 'no-company'],
  ])('the catalog of an ordering app shows %s', (_, showOnlyFavoritesCatalog, selectedCompany, access) => {
    const state = [
      new SetStores([{ ...cellar, showOnlyFavoritesCatalog }]),
      new SetCurrentStoreId('cellar'),
      new SetLoginState('login_completed'),
      new SetUser({ customer_id: 'anna', mobile: '', invoiceData: [coded, plain] }),
      new SetCustomerPricelist([]),
      new SetSelectedInvoice(selectedCompany),
    ].reduce(combineReducers(reducers), undefined)!;
    expect(catalogAccessOf(state)).toEqual(access);
  });

  it.each([
    ['the services without points', [coded], expect.objectContaining({ group: null })],
    ['nothing to customers whose companies have no `migration_customer_id`', [plain], 'no-company'],
  ])('the catalog of a booking app shows %s', (_, invoiceData, access) => {
    const state = [
      new SetGroupApp({ group: 'salon', active_reservation_app: true, pointsSystem: true }),
      new SetStores([{ store_id: 'salon', vatBasedCustomerProductsActive: true }]),
      new SetCurrentStoreId('salon'),
      new SetLoginState('login_completed'),
      new SetUser({ customer_id: 'anna', mobile: '', invoiceData }),
      new SetCustomerPricelist([]),
    ].reduce(combineReducers(reducers), undefined)!;
    expect(catalogAccessOf(state)).toEqual(access);
  });
});
