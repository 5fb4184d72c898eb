import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import { RequestError } from '../core/data/request';
import type { Customer } from '../core/records/customer';
import { useSettings } from '../core/settings';
import { SetLogoutFlagTimestamp, SetQvToken } from '../core/store/auth';
import { SetOrderPickup } from '../core/store/delivery';
import { reducers } from '../core/store/root';
import { injectState } from '../core/store/state';
import { Channel } from './channel';
import { Session } from './session';

const settled = () => new Promise(resolve => setTimeout(resolve));
const down = new RequestError(0, '');
const refused = new RequestError(401, '');

describe('the session', () => {
  let state: ReturnType<typeof injectState>;
  let session: Session;
  /** What the server answers for a token; the request waits for whatever is not there yet. */
  let answers: Record<string, Partial<Customer> | RequestError | Promise<Partial<Customer>>>;
  let asked: string[];
  let alive: Subject<void>;
  const auth = () => state.now(({ auth }) => [auth.user?.customer_id, auth.qv_token, auth.loginState]);
  const saved = () => localStorage.getItem('qv_token');

  async function start(token?: string) {
    if (token) localStorage.setItem('qv_token', token);
    session = TestBed.inject(Session);
    await settled();
  }

  beforeEach(() => {
    localStorage.clear();
    useSettings({});
    answers = { anna: { customer_id: 'Anna' }, 'anna-2': { customer_id: 'Anna' }, nikos: { customer_id: 'Nikos' } };
    asked = [];
    alive = new Subject();
    const get_user_data = async () => {
      const token = state.now(({ auth }) => auth.qv_token)!;
      asked.push(token);
      const user = await answers[token];
      if (user instanceof Error) throw user;
      return user ? { success: true, user } : { success: false };
    };
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideIonicAngular(),
        provideRouter([]),
        provideTranslateService(),
        { provide: DataStorageService, useValue: { get_user_data } },
        { provide: Channel, useValue: { alive, refused: new Subject(), opened: new Subject() } },
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
  });

  it.each([
    ['no token', undefined, undefined, [undefined, null, 'no_login'], null],
    ['a good token', 'anna', undefined, ['Anna', 'anna', 'login_completed'], 'anna'],
    ['a refused token', 'anna', refused, [undefined, null, 'no_login'], null],
    ['no network', 'anna', down, [undefined, 'anna', 'login_completed'], 'anna'],
  ])('settles with %s', async (_, token, trouble, expected, onDevice) => {
    if (trouble) answers['anna'] = trouble;
    await start(token);
    expect(auth()).toEqual(expected);
    expect(state.now(({ auth }) => auth.loginLoading)).toBe('not-loading');
    expect(saved()).toBe(onDevice);
  });

  it('knows the customer after all once the server is heard', async () => {
    answers['anna'] = down;
    await start('anna');
    answers['anna'] = { customer_id: 'Anna' };
    alive.next();
    alive.next();
    await settled();
    expect(auth()).toEqual(['Anna', 'anna', 'login_completed']);
    expect(asked).toHaveLength(2);
  });

  it('looks at the customer once for tokens in a row, and always for another customer', async () => {
    await start('anna');
    session.acceptToken('anna-2');
    await settled();
    expect(asked).toEqual(['anna']);
    expect(saved()).toBe('anna-2');

    session.signOut();
    session.acceptToken('nikos');
    await settled();
    expect(auth()).toEqual(['Nikos', 'nikos', 'login_completed']);
  });

  it('drops an answer that arrives after the customer has left', async () => {
    let arrive!: (customer: Partial<Customer>) => void;
    answers['anna'] = new Promise(resolve => (arrive = resolve));
    await start('anna');
    session.signOut();
    arrive({ customer_id: 'Anna' });
    await settled();
    expect(auth()).toEqual([undefined, null, 'no_login']);
  });

  it("never keeps the token of a table's own customer on the device", async () => {
    answers['table'] = { customer_id: 'Table 4', only_dinein: true };
    await start();
    state.dispatch(new SetQvToken('table'));
    await settled();
    expect(saved()).toBeNull();
    session.acceptToken('table');
    expect(saved()).toBeNull();
  });

  it.each([
    ['1700000000000', null],
    ['do_not_navigate1700000000000', true],
  ])('ends on the flag %s, which may keep the delivery method', async (flag, orderPickup) => {
    await start('anna');
    localStorage.setItem('deliveryMethodAddress', '{"orderPickup":true}');
    state.dispatch(new SetOrderPickup(true), new SetLogoutFlagTimestamp(flag));
    await settled();
    expect(auth()).toEqual([undefined, null, 'no_login']);
    expect(state.now(({ deliveryMethodAddress }) => deliveryMethodAddress.orderPickup)).toBe(orderPickup);
    expect(localStorage).toHaveLength(0);
  });
});
