import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { DataStorageService } from '../../core/data/data-storage';
import type { Customer } from '../../core/records/customer';
import { ClearQvToken, ClearUser, SetQvToken, SetUser } from '../../core/store/auth';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { CustomerRecord } from './customer-record';

const anna: Customer = { customer_id: 'Anna', mobile: '690' };
const nikos: Customer = { customer_id: 'Nikos', mobile: '691' };

describe("the customer's record", () => {
  let state: ReturnType<typeof injectState>;
  let record: CustomerRecord;
  /** Record on the server. */
  let serverRecord: Customer;
  let isServerReachable: boolean;
  let delayResponse: () => Promise<unknown>;
  /** Returns the data for the response to a save. */
  let responseFields: (saved: Customer) => object;

  const signIn = (customer: Customer) => {
    serverRecord = customer;
    state.dispatch(new SetQvToken(customer.customer_id), new SetUser(customer));
  };
  const signOut = () => state.dispatch(new ClearUser(), new ClearQvToken());
  const saveAddress = (address_id: string) =>
    record.save(({ addresses = [] }) => ({ addresses: [...addresses, { address_id }] }));

  beforeEach(() => {
    isServerReachable = true;
    delayResponse = () => delay(0);
    responseFields = data => ({ data });
    const respond = async <T extends object>(fields: () => T) => {
      await delayResponse();
      if (!isServerReachable) throw new Error('down');
      return { success: true, ...fields() };
    };
    const data = {
      getCustomerData: () => respond(() => ({ user: serverRecord })),
      updateCustomerData: ({ updatedData }: { updatedData: Customer }) =>
        respond(() => responseFields((serverRecord = updatedData))),
    };
    TestBed.configureTestingModule({
      providers: [
        provideIonicAngular(),
        provideStore(reducers),
        provideTranslateService(),
        { provide: DataStorageService, useValue: data },
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
    record = TestBed.inject(CustomerRecord);
    signIn(anna);
  });

  it('contains all changes that the app saves at the same time, and those already saved on a second device', async () => {
    serverRecord = {
      ...serverRecord,
      addresses: [{ address_id: 'office' }],
      cards: [{ timestamp: 1, paymentGateway: 'viva' }],
    };
    const saves = [saveAddress('home'), record.save(() => ({ firstName: 'Anna' })), saveAddress('work')];
    expect(await Promise.all(saves)).toEqual([true, true, true]);
    const addresses = ['office', 'home', 'work'].map(address_id => ({ address_id }));
    expect(state.user()).toMatchObject({ firstName: 'Anna', addresses, cards: [{ invalid: true }] });
    expect(serverRecord).toMatchObject({ addresses, cards: [{ timestamp: 1 }] });
    expect(serverRecord.cards, 'marks of this app are not saved').not.toMatchObject([{ invalid: true }]);
  });

  it('collects all changes made during a save, and saves them together afterwards', async () => {
    let requestCount = 0;
    // The first save takes longer than the next request for the record.
    delayResponse = () => delay(++requestCount === 2 ? 20 : 0);
    const saves = [saveAddress('home')];
    for (const firstName of ['M', 'Ma', 'Maria']) {
      await delay(0);
      saves.push(record.save(() => ({ firstName })));
    }
    expect(await Promise.all(saves)).toEqual([true, true, true, true]);
    expect([requestCount, serverRecord]).toMatchObject([
      4,
      { firstName: 'Maria', addresses: [{ address_id: 'home' }] },
    ]);
  });

  it('is updated in the state even if the response lacks the saved record', async () => {
    responseFields = () => ({});
    expect(await saveAddress('home')).toBe(true);
    expect(state.user()).toMatchObject({ customer_id: 'Anna', addresses: [{ address_id: 'home' }] });
  });

  it("drops the former customer's unsaved changes after a sign-out", async () => {
    const saves = [saveAddress('beach'), saveAddress('island')];
    signOut();
    signIn(nikos);
    expect(await Promise.all(saves)).toEqual([false, false]);
    expect([state.user()?.customer_id, serverRecord.addresses]).toEqual(['Nikos', undefined]);
  });

  it("is saved without waiting for the former customer's requests", async () => {
    delayResponse = () => new Promise(() => {});
    void saveAddress('beach');
    await delay(0);
    signOut();
    signIn(nikos);
    delayResponse = () => delay(0);
    await delay(0);
    expect(await saveAddress('home')).toBe(true);
  });

  it('stays unchanged if the server is unreachable during a save', async () => {
    isServerReachable = false;
    expect(await saveAddress('home')).toBe(false);
    expect(state.user()?.addresses).toBeUndefined();
  });

  it.each([
    ['no customer', {} as Customer],
    ['another customer', nikos],
  ])('is not saved if the record on the server belongs to %s', async (_, foreignRecord) => {
    serverRecord = foreignRecord;
    expect(await saveAddress('home')).toBe(false);
    expect(serverRecord).toBe(foreignRecord);
  });

  it.each<[string, boolean, () => unknown]>([
    ['no change', true, () => undefined],
    ['a renewed token', true, () => state.dispatch(new SetQvToken('renewed'))],
    ['a save', false, () => saveAddress('home')],
    ['a sign-out', false, signOut],
    ['a sign-in of another customer', false, () => (signOut(), signIn(nikos))],
    ['a new sign-in of the same customer', false, () => (signOut(), signIn(anna))],
  ])(
    'is replaced by a fetched record only if nobody has saved it or signed out since the request: %s',
    async (_, isReplaced, meanwhile) => {
      const updateRecord = record.beginUpdate();
      await meanwhile();
      expect(updateRecord({ ...anna, firstName: 'Old' })).toBe(isReplaced);
      expect(state.user()?.firstName === 'Old').toBe(isReplaced);
    },
  );

  it('is not replaced by a record that was requested during a save', async () => {
    const saved = saveAddress('home');
    await delay(0);
    const updateRecord = record.beginUpdate();
    await saved;
    expect(updateRecord(anna)).toBe(false);
  });
});
