import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { Payment } from '../../checkout/payment/payment-page';
import { DataStorageService } from '../../core/data/data-storage';
import { SessionStorage } from '../../core/data/local-storage';
import type { OrderStatus } from '../../core/records/order';
import { SetUser } from '../../core/store/auth';
import { SetOrdersArray } from '../../core/store/orders';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { answerDialogs } from '../../test-dialogs';
import { PaymentPopups } from './payment-popups';

const payment: Payment = { gateway: { id: 'piraeus', store_id: 'harbour' }, purpose: 'order', amount: 5 };

describe('a card payment that needs a confirmation', () => {
  afterEach(() => sessionStorage.clear());

  it.each<[string, { only_dinein?: boolean; isPaying?: boolean; ownOrderStatus?: OrderStatus }, pageCount: number]>([
    ['opens for a customer who pays in another window', {}, 1],
    ['opens for the guest of a table who is paying', { only_dinein: true, isPaying: true }, 1],
    [
      'opens after a reload for the guest whose order is unpaid',
      { only_dinein: true, ownOrderStatus: 'pendingPayment' },
      1,
    ],
    ['stays closed for a guest who has paid', { only_dinein: true, ownOrderStatus: 'pending' }, 0],
    ['stays closed for a guest who has not ordered', { only_dinein: true }, 0],
  ])('the bank’s confirmation page %s', async (_, { only_dinein, isPaying, ownOrderStatus }, pageCount) => {
    const dialogs = answerDialogs();
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideTranslateService(),
        { provide: DataStorageService, useValue: {} },
        dialogs.providers,
      ],
    });
    const state = TestBed.runInInjectionContext(injectState);
    const order = { order_id: '2', store_id: 'harbour', timestamp: 1 };
    state.dispatch(
      new SetUser({ customer_id: 'table', mobile: '', only_dinein }),
      new SetOrdersArray([
        { ...order, order_id: '1', status: 'pendingPayment' },
        { ...order, status: ownOrderStatus ?? 'pendingPayment' },
      ]),
    );
    if (ownOrderStatus) TestBed.inject(SessionStorage).write('tableAccount', { order_id: '2' });
    const popups = TestBed.inject(PaymentPopups);
    if (isPaying) popups.currentPayment.set(payment);
    popups.showConfirmation('https://bank.example/3ds');
    await vi.dynamicImportSettled();
    expect(dialogs.shown).toHaveLength(pageCount);
  });
});
