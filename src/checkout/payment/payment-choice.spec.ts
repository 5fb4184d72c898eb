import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import type { Order } from '../../core/records/order';
import type { Store } from '../../core/records/store';
import { SetCurrentStoreId, SetStores } from '../../core/store/app';
import { SetLoginState } from '../../core/store/auth';
import { SetDineIn, SetOrderPickup } from '../../core/store/delivery';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { PaymentChoice } from './payment-choice';

const on = { active: true };
const stores: Store[] = [
  {
    store_id: 'harbour',
    paymentGateways: { alpha: on, cash: on, viva: on, mobilePOS: { ...on, only_takeaway: true } },
  },
  { store_id: 'station', paymentGateways: { viva: on, cash: on } },
];
const settled = () => new Promise(resolve => setTimeout(resolve));

describe('the payment method', () => {
  let state: ReturnType<typeof injectState>;
  let payment: PaymentChoice;

  /** Starts the app with the store "harbour" and these values in localStorage. */
  async function open(selectedPaymentMethodID?: string, store_id = 'harbour') {
    localStorage.setItem('store_id', store_id);
    if (selectedPaymentMethodID) localStorage.setItem('selectedPaymentMethodID', selectedPaymentMethodID);
    payment.startListening();
    state.dispatch(new SetStores(stores), new SetCurrentStoreId('harbour'), new SetLoginState('no_login'));
    await settled();
  }

  beforeEach(() => {
    localStorage.clear();
    TestBed.configureTestingModule({ providers: [provideStore(reducers)] });
    state = TestBed.runInInjectionContext(injectState);
    payment = TestBed.inject(PaymentChoice);
  });

  it.each([
    ['that of the last visit', '"viva"', 'harbour', 'viva'],
    ['that of the last visit, which may depend on how the order is received', '"mobilePOS"', 'harbour', 'mobilePOS'],
    ['cash, when that visit was at another store', '"viva"', 'station', 'cash'],
    ['cash, when what was saved is damaged', '{broken', 'harbour', 'cash'],
    ['cash, when nothing was saved', undefined, 'harbour', 'cash'],
  ])('is at the start %s', async (_, saved, store_id, expected) => {
    await open(saved, store_id);
    expect(payment.chosen()).toBe(expected);
    expect(localStorage.getItem('selectedPaymentMethodID')).toBe(`"${expected}"`);
  });

  it('gives way when the order can’t be paid with it', async () => {
    await open('"mobilePOS"');
    state.dispatch(new SetOrderPickup(false), new SetDineIn(false));
    await settled();
    expect(payment.chosen()).toBe('alpha');
  });

  it.each<[Order['selectedPaymentMethodID'], string]>([
    ['alpha', 'alpha'],
    ['pre_cash', 'viva'],
    ['klarna', 'viva'],
  ])('follows an order that the server has made with %s only where the store offers it', async (made, expected) => {
    await open('"viva"');
    payment.chooseIfOffered(made);
    expect(payment.chosen()).toBe(expected);
  });
});
