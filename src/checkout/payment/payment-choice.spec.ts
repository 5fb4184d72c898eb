import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { delay } from 'es-toolkit';
import type { Order } from '../../core/records/order';
import type { Store } from '../../core/records/store';
import { SetCurrentStoreId, SetStores } from '../../core/store/app';
import { SetLoginState } from '../../core/store/auth';
import { SetDineIn, SetOrderPickup } from '../../core/store/delivery';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { PaymentChoice } from './payment-choice';

const active = { active: true };
const stores: Store[] = [
  {
    store_id: 'harbour',
    paymentGateways: { alpha: active, cash: active, viva: active, mobilePOS: { ...active, only_takeaway: true } },
  },
  { store_id: 'station', paymentGateways: { viva: active, cash: active } },
];

describe('PaymentChoice', () => {
  let state: ReturnType<typeof injectState>;
  let payment: PaymentChoice;

  /** Starts the app with the store "harbour" and these values in localStorage. */
  async function open(selectedPaymentMethodID?: string, store_id = 'harbour') {
    localStorage.setItem('store_id', store_id);
    if (selectedPaymentMethodID) localStorage.setItem('selectedPaymentMethodID', selectedPaymentMethodID);
    payment.startListening();
    state.dispatch(new SetStores(stores), new SetCurrentStoreId('harbour'), new SetLoginState('no_login'));
    await delay(0);
  }

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideStore(reducers)] });
    state = TestBed.runInInjectionContext(injectState);
    payment = TestBed.inject(PaymentChoice);
  });

  it.each([
    ['the method of the last visit', '"viva"', 'harbour', 'viva'],
    [
      'the method of the last visit, even if it is for take-away only and no order type is chosen',
      '"mobilePOS"',
      'harbour',
      'mobilePOS',
    ],
    ['cash, if the last visit was at another store', '"viva"', 'station', 'cash'],
    ['cash, if the saved value is invalid', '{broken', 'harbour', 'cash'],
    ['cash, if nothing was saved', undefined, 'harbour', 'cash'],
  ])('selects a payment method when the app starts: %s', async (_, saved, store_id, expected) => {
    await open(saved, store_id);
    expect(payment.selectedMethod()).toBe(expected);
    expect(localStorage.getItem('selectedPaymentMethodID')).toBe(`"${expected}"`);
  });

  it('selects another payment method if the order can’t be paid with the current one', async () => {
    await open('"mobilePOS"');
    state.dispatch(new SetOrderPickup(false), new SetDineIn(false));
    await delay(0);
    expect(payment.selectedMethod()).toBe('alpha');
  });

  it.each<[Order['selectedPaymentMethodID'], string]>([
    ['alpha', 'alpha'],
    ['pre_cash', 'viva'],
    ['klarna', 'viva'],
  ])(
    'selects the payment method that the server has set in an order, if the store offers it: set %s, selected %s',
    async (method, expected) => {
      await open('"viva"');
      payment.chooseIfOffered(method);
      expect(payment.selectedMethod()).toBe(expected);
    },
  );
});
