import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { DataStorageService } from '../../core/data/data-storage';
import { SessionStorage } from '../../core/data/local-storage';
import type { OrderStatus } from '../../core/records/order';
import { SetUser } from '../../core/store/auth';
import { SetOrdersArray } from '../../core/store/orders';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { answerDialogs } from '../../test-dialogs';
import { PaymentPopups } from './payment-popups';

describe('the bank’s page to confirm a card payment', () => {
  it.each<[string, { only_dinein?: boolean; isPaying?: boolean; ownOrderStatus?: OrderStatus }, pageCount: number]>([
    ['a customer who pays in another window', {}, 1],
    ['a guest at a table who is paying', { only_dinein: true, isPaying: true }, 1],
    [
      'a guest at a table whose order is still unpaid after a reload',
      { only_dinein: true, ownOrderStatus: 'pendingPayment' },
      1,
    ],
    ['not a guest at the table who has paid', { only_dinein: true, ownOrderStatus: 'pending' }, 0],
    ['not a guest at the table who has not ordered', { only_dinein: true }, 0],
  ])('opens only for the person who is paying: %s', async (_, { only_dinein, isPaying, ownOrderStatus }, pageCount) => {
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
    if (isPaying) popups.currentPayment.set({ purpose: 'order' });
    popups.showConfirmation('https://bank.example/3ds');
    await vi.dynamicImportSettled();
    expect(dialogs.shown).toHaveLength(pageCount);
  });
});
