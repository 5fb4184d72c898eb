import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { DataStorageService } from '../../core/data/data-storage';
import type { Customer } from '../../core/records/customer';
import type { GroupApp } from '../../core/records/group';
import type { InvoiceData } from '../../core/records/invoice';
import { SetCurrentStoreId, SetGroupApp, SetStores } from '../../core/store/app';
import { ClearUser, SetMigrationCustomerID, SetQvToken, SetUser } from '../../core/store/auth';
import { SetCustomerPricelist } from '../../core/store/catalog';
import { ClearSelectedInvoice } from '../../core/store/checkout';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { answerDialogs } from '../../test-dialogs';
import { InvoiceCompany } from '../record/invoice-company';
import { CustomerData } from './customer-data';
import { CustomerLists } from './customer-lists';

const anna: Customer = { customer_id: 'anna', mobile: '6900000000' };
const company = (id: string) => ({ vatNumber: id, migration_customer_id: id }) as InvoiceData;
const stores = [
  { store_id: 'harbour', enable_customer_pricelists: true, enable_customer_pricelists_quenvo: true },
  { store_id: 'station' },
  { store_id: 'wholesale', vatBasedCustomerProductsActive: true },
];

describe("the customer's data", () => {
  let state: ReturnType<typeof injectState>;
  const currentState = () => state.now(all => all);
  const signIn = (customer: Customer) => state.dispatch(new SetQvToken('abc'), new SetUser(customer));
  const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms);
  /** Resolves with a response after one second, or after three seconds for the store `harbour`. */
  const respond = (body: object, { store_id }: { store_id?: string } = {}) =>
    new Promise(done => setTimeout(() => done({ success: true, ...body }), store_id === 'harbour' ? 3000 : 1000));

  const fetchFavourites = vi.fn(store => respond({ products: [{ ...store, product_id: 'pie' }] }, store));
  const fetchPrices = vi.fn(store => respond({ products: [{ product_id: 'pie', price: 2 }] }, store));
  let shownMessages: string[];
  const fetchPoints = vi.fn(() => respond({ data: { pointsSystem: { active: 45 } } }));

  beforeEach(async () => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    const data = {
      fetchCustomerFavoriteProducts: fetchFavourites,
      fetchCustomerPoints: fetchPoints,
      fetchCustomerPreviousOrders: async () => Promise.reject(new Error('down')),
      getCustomerPrices: fetchPrices,
    };
    const dialogs = answerDialogs();
    ({ shown: shownMessages } = dialogs);
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideTranslateService(),
        { provide: DataStorageService, useValue: data },
        dialogs.providers,
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
    TestBed.inject(InvoiceCompany).startListening();
    TestBed.inject(CustomerData).startListening();
    const rewards = [100, 60, 30].map(points => ({ points, active: true }));
    const group: GroupApp = { group: 'pondic', pointsSystem: true, points: { rewards } };
    state.dispatch(new SetGroupApp(group), new SetStores(stores), new SetCurrentStoreId('harbour'));
    await wait(5000);
    expect(fetchFavourites).not.toHaveBeenCalled();
  });

  it('is loaded after the sign-in, and reloaded by `refresh()`', async () => {
    signIn(anna);
    await wait(5000);
    expect(currentState().favoriteProducts.favoriteProducts).toMatchObject([{ store_id: 'harbour' }]);
    expect(currentState().catalog.customerPricelist).toEqual([{ product_id: 'pie', price: 2 }]);
    const percents = currentState().points.rewards?.map(reward => reward.user_points_percent);
    expect([percents, currentState().points.highestReward?.points]).toEqual([[45, 75, 100], 30]);
    expect(currentState().requestsErrorHandling.requestsErrorsArray).toMatchObject([
      { id: 'previousOrders', restartApp: false },
    ]);
    TestBed.inject(CustomerData).refresh('points');
    expect(fetchPoints).toHaveBeenCalledTimes(2);
  });

  it('is not overwritten by late responses for a former store or customer', async () => {
    signIn(anna);
    await wait(500);
    state.dispatch(new SetCurrentStoreId('station'));
    await wait(5000);
    expect(currentState().favoriteProducts.favoriteProducts).toMatchObject([{ store_id: 'station' }]);
    expect(currentState().catalog.customerPricelist).toEqual([]);

    state.dispatch(new SetCurrentStoreId('harbour'));
    await wait(3050);
    state.dispatch(new SetCustomerPricelist(null), new SetCurrentStoreId('station'));
    await wait(70);
    expect(currentState().catalog.customerPricelist, 'of the store that was just left').toBeNull();

    TestBed.inject(CustomerData).refresh('points');
    state.dispatch(new ClearUser());
    await wait(5000);
    expect(currentState().points.userPoints).toBeNull();
  });

  it('is reloaded after switching to another store and back', async () => {
    signIn(anna);
    await wait(5000);
    state.dispatch(new SetCustomerPricelist(null), new SetCurrentStoreId('station'));
    await wait(20);
    state.dispatch(new SetCurrentStoreId('harbour'));
    await wait(5000);
    expect(currentState().catalog.customerPricelist).toHaveLength(1);
  });

  it("is cleared when the company changes, even if the new company's data fails to load", async () => {
    signIn(anna);
    await wait(5000);
    state.dispatch(new SetMigrationCustomerID('cafe'));
    await wait(500);
    expect(currentState().catalog.customerPricelist).toBeNull();
    await wait(5000);
    expect(currentState().catalog.customerPricelist).toHaveLength(1);
    expect(currentState().favoriteProducts.favoriteProducts).toMatchObject([{ migration_customer_id: 'cafe' }]);
    fetchPrices.mockRejectedValueOnce(new Error('down'));
    fetchFavourites.mockRejectedValueOnce(new Error('down'));
    state.dispatch(new SetMigrationCustomerID('bakery'));
    await wait(5000);
    expect(currentState().catalog.customerPricelist).toEqual([]);
    expect(currentState().favoriteProducts.favoriteProducts).toBeNull();
    expect(shownMessages).toContain('errorMessages.problem_reaching_server');
  });

  it('is reloaded after a reconnection, and kept if reloading fails', async () => {
    const reconnect = async () => {
      TestBed.inject(CustomerLists).reloaded.next();
      await wait(5000);
      return [currentState().catalog.customerPricelist, currentState().favoriteProducts.favoriteProducts].map(
        list => list?.length,
      );
    };
    const fail = () => [fetchPrices, fetchFavourites].forEach(list => list.mockRejectedValueOnce(new Error('down')));
    fail();
    signIn(anna);
    await wait(5000);
    expect(currentState().catalog.customerPricelist).toEqual([]);
    expect(await reconnect()).toEqual([1, 1]);
    const toastCount = shownMessages.length;
    fail();
    expect(await reconnect()).toEqual([1, 1]);
    expect(shownMessages).toHaveLength(toastCount);
  });

  it.each([
    ['the company of the last visit', 'bakery', [company('cafe'), company('bakery')], 'bakery'],
    ['the first company if the saved one is gone', 'former', [company('cafe'), company('bakery')], 'cafe'],
    ['no company if the customer has none', 'former', [], null],
  ])(
    'is loaded for the selected company if the prices of the store depend on the company: %s',
    async (_, savedCompanyId, invoiceData, selectedCompanyId) => {
      localStorage.setItem('migration_customer_id', savedCompanyId);
      state.dispatch(new SetCurrentStoreId('wholesale'));
      signIn({ ...anna, invoiceData });
      await wait(5000);
      expect(localStorage.getItem('migration_customer_id')).toBe(selectedCompanyId);
      const invoice = selectedCompanyId && { ...company(selectedCompanyId), selected: true, enabled: true };
      expect(currentState().selectedInvoice.selectedInvoice).toEqual(invoice);
      // Each order clears the selected invoice. The company is then selected again for the next order.
      state.dispatch(new ClearSelectedInvoice());
      await wait(0);
      expect(currentState().selectedInvoice.selectedInvoice).toEqual(invoice);
      const requests = fetchFavourites.mock.calls.map(([store]) => store);
      expect(requests).toEqual(
        selectedCompanyId ? [{ store_id: 'wholesale', migration_customer_id: selectedCompanyId }] : [],
      );
    },
  );
});
