import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { Customer } from '../../core/records/customer';
import type { DineInTable } from '../../core/records/delivery';
import type { GroupApp } from '../../core/records/group';
import { SetGroupApp } from '../../core/store/app';
import { SetUser } from '../../core/store/auth';
import { SetNoLocationDineInModalOpen } from '../../core/store/delivery';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { Session } from '../../customer/session/session';
import { answerDialogs, leaveOpen } from '../../test-dialogs';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { DineInValidationsService } from './dine-in-validations';
import { Tables } from './tables';

const minute = 60_000;

describe('DineInValidationsService', () => {
  let state: ReturnType<typeof injectState>;
  let method: DeliveryMethod;
  let tables: DineInTable[];
  let shown: string[];
  let dialogs: ReturnType<typeof answerDialogs>;

  beforeEach(() => {
    vi.useFakeTimers({ now: 1e12 });
    tables = [{ table_id: '1' }, { table_id: '2' }];
    dialogs = answerDialogs();
    shown = dialogs.shown;
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideRouter([]),
        // Only with a language does `instant()` fail for a number, as in the app.
        provideTranslateService({ lang: 'en' }),
        dialogs.providers,
        { provide: Session, useValue: {} },
        { provide: Tables, useValue: { fetch: async () => ({ success: true, tables }) } },
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
    method = TestBed.inject(DeliveryMethod);
  });

  async function sitDown(minutesAgo: number, locationPopup: 'closed' | 'opened' = 'closed') {
    // Servers may send a number.
    method.chooseDineIn({ table_id: '1', name: 12 as unknown as string });
    method.change({ dineInOrderStartTimestamp: `${Date.now() - minutesAgo * minute}` });
    state.dispatch(new SetNoLocationDineInModalOpen(locationPopup));
    TestBed.inject(DineInValidationsService).startListening();
    await vi.advanceTimersByTimeAsync(600);
  }

  const question = 'do-you-want-to-continue-your-current-dine-in-order';

  it.each([
    ['no question within the first hour', 59, 2, []],
    ['question that names table 12', 60, 2, [`${question}-at-table 12?`]],
    ['question without the table if the store has only one', 90, 1, [question]],
  ])(
    'asks guests at a table after an hour whether to continue their order: %s',
    async (_, minutes, count, expected) => {
      tables.length = count;
      await sitDown(minutes);
      expect(shown).toEqual(expected);
    },
  );

  it('asks every hour whether to continue the dine-in order, until the customer chooses take-away', async () => {
    await sitDown(0);
    await vi.advanceTimersByTimeAsync(61 * minute);
    expect(shown).toHaveLength(1);
    await vi.advanceTimersByTimeAsync(61 * minute);
    expect(shown).toHaveLength(2);
    method.chooseTakeaway();
    await vi.advanceTimersByTimeAsync(61 * minute);
    expect(shown).toHaveLength(2);
  });

  it('asks once when the guest returns after a night, during which the phone has stopped all timers', async () => {
    await sitDown(0);
    vi.setSystemTime(Date.now() + 20 * 60 * minute);
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(false);
    document.dispatchEvent(new Event('visibilitychange'));
    await vi.advanceTimersByTimeAsync(1000);
    expect(shown).toHaveLength(1);
  });

  it('asks again an hour after the answer, even if the question was open for a long time', async () => {
    let answer!: (result: object) => void;
    dialogs.replies = [() => new Promise(resolve => (answer = resolve))];
    await sitDown(60);
    await vi.advanceTimersByTimeAsync(59 * minute);
    answer({});
    await vi.advanceTimersByTimeAsync(59 * minute);
    expect(shown).toHaveLength(1);
    await vi.advanceTimersByTimeAsync(2 * minute);
    expect(shown).toHaveLength(2);
  });

  const scanAnotherTable = () => {
    method.chooseDineIn({ table_id: '2' });
    method.change({ dineInOrderStartTimestamp: `${Date.now()}` });
  };

  it.each([
    ['chooses take-away', () => method.chooseTakeaway()],
    ['scans the code of another table', scanAnotherTable],
  ])('closes the question about a dine-in order when the customer %s', async (_, startNewOrder) => {
    dialogs.replies = [leaveOpen];
    await sitDown(90);
    expect([shown.length, dialogs.closed]).toEqual([1, 0]);
    startNewOrder();
    await vi.advanceTimersByTimeAsync(600);
    expect(dialogs.closed).toBe(1);
  });

  it('does not ask about the previous table if the customer scans another one while the tables are loading', async () => {
    vi.spyOn(TestBed.inject(Tables), 'fetch').mockImplementation(async () => {
      scanAnotherTable();
      return { success: true, tables };
    });
    await sitDown(90);
    await vi.advanceTimersByTimeAsync(600);
    expect(shown).toEqual([]);
  });

  it('does not ask about the dine-in order until the location of the guest has been checked', async () => {
    await sitDown(90, 'opened');
    await vi.advanceTimersByTimeAsync(3000);
    expect(shown).toEqual([]);
    state.dispatch(new SetNoLocationDineInModalOpen('closed'));
    await vi.advanceTimersByTimeAsync(600);
    expect(shown).toHaveLength(1);
  });

  it('repeats an unanswered question that the app has closed to check the location of the guest', async () => {
    dialogs.replies = [leaveOpen];
    await sitDown(90);
    state.dispatch(new SetNoLocationDineInModalOpen('opened'));
    await vi.advanceTimersByTimeAsync(600);
    state.dispatch(new SetNoLocationDineInModalOpen('closed'));
    await vi.advanceTimersByTimeAsync(600);
    expect(shown).toHaveLength(2);
  });

  it('never asks waiters whether to start a new order, since they order for several guests', async () => {
    state.dispatch(new SetUser({ customer_id: '1', mobile: '1', fennicQvUser: true }));
    await sitDown(90);
    expect(shown).toEqual([]);
  });

  it('disables points only while the shared account of a table is signed in', async () => {
    const group: GroupApp = { group: 'pondic', pointsSystem: true, affiliateActive: true };
    const account: Customer = { customer_id: '1', mobile: '1', only_dinein: true };
    state.dispatch(new SetGroupApp(group), new SetUser(account));
    await sitDown(0);
    expect(state.group()).toMatchObject({ pointsSystem: false, affiliateActive: false });
    state.dispatch(new SetUser(null));
    await vi.advanceTimersByTimeAsync(600);
    expect(state.group()).toEqual(group);
  });
});
