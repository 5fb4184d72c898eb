import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { DataStorageService } from '../core/data/data-storage';
import type { Customer } from '../core/records/customer';
import { ClearUser, SetUser } from '../core/store/auth';
import { reducers } from '../core/store/root';
import { injectState } from '../core/store/state';
import { CustomerRecord } from './customer-record';

it('loses no change to another one, and leaves the next customer alone', async () => {
  const anna: Customer = { customer_id: 'Anna', mobile: '690', cards: [{ timestamp: 1, paymentGateway: 'viva' }] };
  const updateCustomerData = async ({ updatedData }: { updatedData: Customer }) => {
    await new Promise(resolve => setTimeout(resolve));
    return { success: true, data: updatedData };
  };
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideStore(reducers),
      provideTranslateService(),
      { provide: DataStorageService, useValue: { updateCustomerData } },
    ],
  });
  const state = TestBed.runInInjectionContext(injectState);
  const record = TestBed.inject(CustomerRecord);
  const add = (address_id: string) =>
    record.save(({ addresses = [] }) => ({ addresses: [...addresses, { address_id }] }));

  state.dispatch(new SetUser(anna));
  expect(await Promise.all([add('home'), record.save(() => ({ firstName: 'Anna' })), add('work')])).toEqual([
    true,
    true,
    true,
  ]);
  expect(state.user()).toMatchObject({
    firstName: 'Anna',
    addresses: [{ address_id: 'home' }, { address_id: 'work' }],
    cards: [{ invalid: true }],
    invoiceData: [],
  });

  const late = [add('beach'), add('island')];
  state.dispatch(new ClearUser(), new SetUser({ customer_id: 'Nikos', mobile: '691' }));
  await Promise.all(late);
  expect(state.user()).toMatchObject({ customer_id: 'Nikos' });
  expect(state.user()?.addresses).toBeUndefined();
});
