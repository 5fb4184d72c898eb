import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { Subject } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import { RequestError } from '../../core/data/request';
import type { CustomerInfoResponse } from '../../core/data/responses';
import type { Customer } from '../../core/records/customer';
import { SetLoginState, SetLogoutFlagTimestamp, SetQvToken } from '../../core/store/auth';
import { SetOrderPickup } from '../../core/store/delivery';
import { AddUpdateUserLoyaltyProductsFromSocket } from '../../core/store/loyalty';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { Channel } from '../channel/channel';
import { Session } from './session';
import { limitWait } from './wait-limit';

const unreachableError = new RequestError(0, '');
const refusedError = new RequestError(401, '');

describe('the session', () => {
  let state: ReturnType<typeof injectState>;
  let session: Session;
  /** Responses to the request for the customer, by token. A promise delays the response. */
  let responses: Record<string, Partial<Customer> | RequestError | Promise<Partial<Customer>> | null>;
  let requestedTokens: string[];
  let loyaltyapp: CustomerInfoResponse['loyaltyapp'];
  let alive: Subject<void>;
  let tokenRefused: Subject<void>;
  const authState = () => state.now(({ auth }) => [auth.user?.customer_id, auth.qv_token, auth.loginState]);
  const savedToken = () => localStorage.getItem('qv_token');

  async function start(token?: string) {
    if (token) localStorage.setItem('qv_token', token);
    session = TestBed.inject(Session);
    session.startListening();
    await delay(0);
  }

  /** Changes the saved token as another window would. */
  async function changeTokenElsewhere(token: string | null) {
    if (token) localStorage.setItem('qv_token', token);
    else localStorage.removeItem('qv_token');
    window.dispatchEvent(new StorageEvent('storage', { key: 'qv_token', newValue: token }));
    await delay(0);
  }

  beforeEach(() => {
    responses = { anna: { customer_id: 'Anna' }, 'anna-2': { customer_id: 'Anna' }, nikos: { customer_id: 'Nikos' } };
    requestedTokens = [];
    loyaltyapp = undefined;
    alive = new Subject();
    tokenRefused = new Subject();
    const getCustomerData = async () => {
      const token = state.now(({ auth }) => auth.qv_token)!;
      requestedTokens.push(token);
      const user = await responses[token];
      if (user instanceof Error) throw user;
      return user ? { success: true, user, loyaltyapp } : { success: false };
    };
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideIonicAngular(),
        provideRouter([{ path: 'homepage', children: [] }]),
        provideTranslateService(),
        { provide: DataStorageService, useValue: { getCustomerData, tokenRefused } },
        { provide: Channel, useValue: { alive, refused: new Subject(), opened: new Subject() } },
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
  });

  // Stops the retries of a failed request.
  afterEach(() => session.signOut());

  it.each([
    ['no token', undefined, undefined, [undefined, null, 'no_login'], null],
    ['a valid token', 'anna', undefined, ['Anna', 'anna', 'login_completed'], 'anna'],
    ['a refused token', 'anna', refusedError, [undefined, null, 'no_login'], null],
    [
      'a token that can’t be checked without a network',
      'anna',
      unreachableError,
      [undefined, 'anna', 'login_completed'],
      'anna',
    ],
  ])(
    'starts signed in only with a saved token that the server does not refuse: %s',
    async (_, token, failure, expectedState, expectedToken) => {
      if (failure) responses['anna'] = failure;
      await start(token);
      expect(authState()).toEqual(expectedState);
      expect(state.now(({ auth }) => auth.loginLoading)).toBe('not-loading');
      expect(savedToken()).toBe(expectedToken);
    },
  );

  it('identifies the customer once the server responds again', async () => {
    responses['anna'] = unreachableError;
    await start('anna');
    responses['anna'] = { customer_id: 'Anna' };
    alive.next();
    alive.next();
    await delay(0);
    expect(authState()).toEqual(['Anna', 'anna', 'login_completed']);
    expect(requestedTokens).toHaveLength(2);
  });

  it.each([
    ['is unreachable', unreachableError],
    ['refuses the request', null],
  ])('repeats the request for the customer with growing delays while the server %s', async (_, failure) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
    try {
      responses['anna'] = failure;
      const started = start('anna');
      await vi.advanceTimersByTimeAsync(1);
      await started;
      const requestCounts = [];
      for (const seconds of [1, 2, 4, 8, 600]) {
        await vi.advanceTimersByTimeAsync(seconds * 1000);
        requestCounts.push(requestedTokens.length);
      }
      expect(requestCounts.slice(0, 4)).toEqual([1, 2, 3, 4]);
      expect(requestCounts[4]).toBeLessThan(17);
      expect(authState()).toEqual([undefined, 'anna', 'login_completed']);

      responses['anna'] = { customer_id: 'Anna' };
      await vi.advanceTimersByTimeAsync(60_000);
      const { length } = requestedTokens;
      await vi.advanceTimersByTimeAsync(600_000);
      expect([authState()[0], requestedTokens.length]).toEqual(['Anna', length]);
    } finally {
      vi.useRealTimers();
    }
  });

  it('lets pages open without the customer’s record if a request for it takes longer than five seconds', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
    try {
      TestBed.runInInjectionContext(limitWait);
      const visitor = state.visitor;
      let respond!: (customer: Partial<Customer>) => void;
      responses['anna'] = new Promise(resolve => (respond = resolve));
      const started = start();
      await vi.advanceTimersByTimeAsync(1);
      await started;
      expect(visitor()).toBe('guest');
      session.acceptToken('anna');
      for (const isRetry of [false, true]) {
        if (isRetry) void session.retryVisitor();
        expect(visitor()).toBe('unknown');
        await vi.advanceTimersByTimeAsync(2000);
        expect(visitor()).toBe('unknown');
        await vi.advanceTimersByTimeAsync(8000);
        expect(visitor()).toBe('unidentified');
      }
      respond({ customer_id: 'Anna' });
      await vi.advanceTimersByTimeAsync(1);
      expect([visitor(), requestedTokens]).toEqual(['customer', ['anna', 'anna']]);
    } finally {
      vi.useRealTimers();
    }
  });

  it('does not block an already open page while the customer’s record is loading', async () => {
    responses['anna'] = new Promise(() => {});
    state.dispatch(new SetLoginState('login_completed'));
    await start('anna');
    expect([state.visitor(), requestedTokens]).toEqual(['unidentified', ['anna']]);
  });

  it('ends when any request is refused because of the token', async () => {
    await start('anna');
    responses['anna'] = refusedError;
    tokenRefused.next();
    tokenRefused.next();
    await expect.poll(authState).toEqual([undefined, null, 'no_login']);
    expect([savedToken(), requestedTokens]).toEqual([null, ['anna', 'anna']]);
  });

  it('starts and ends in all windows at the same time', async () => {
    await start('anna');
    await changeTokenElsewhere(null);
    expect(authState()).toEqual([undefined, null, 'no_login']);
    session.renewToken('anna-2');
    expect(savedToken()).toBeNull();

    await changeTokenElsewhere('nikos');
    expect(authState()).toEqual(['Nikos', 'nikos', 'login_completed']);
    await changeTokenElsewhere('nikos-2');
    expect(authState()).toEqual(['Nikos', 'nikos', 'login_completed']);
  });

  it('ends if another window has signed out, even if the server then sends a renewed token', async () => {
    await start('anna');
    localStorage.removeItem('qv_token');
    session.renewToken('anna-2');
    expect([savedToken(), ...authState()]).toEqual([null, undefined, null, 'no_login']);
  });

  it('continues with the token that another window has renewed', async () => {
    await start('anna');
    await changeTokenElsewhere('anna-2');
    responses['anna'] = refusedError;
    tokenRefused.next();
    await expect.poll(authState).toEqual(['Anna', 'anna-2', 'login_completed']);
    expect(savedToken()).toBe('anna-2');
  });

  it('ignores the former customer’s renewed token if a new customer has signed in in another window', async () => {
    await start('anna');
    localStorage.setItem('qv_token', 'nikos');
    session.renewToken('anna-2');
    await expect.poll(authState).toEqual(['Nikos', 'nikos', 'login_completed']);
    expect(savedToken()).toBe('nikos');
  });

  it.each([
    ['the same number', '690', true],
    ['a new number', '691', null],
  ])(
    'keeps the order type at the next sign-in only if the phone number is the same: %s',
    async (_, mobile, orderPickup) => {
      responses['anna'] = unreachableError;
      await start();
      session.acceptToken('anna', '690');
      await delay(0);
      state.dispatch(new SetOrderPickup(true));
      session.acceptToken('anna-2', mobile);
      await delay(0);
      expect(authState()).toEqual(['Anna', 'anna-2', 'login_completed']);
      expect(state.now(({ deliveryMethodAddress }) => deliveryMethodAddress.orderPickup)).toBe(orderPickup);
    },
  );

  it('continues with the new token if the server refuses the replaced token of a table’s shared account', async () => {
    const guest = { customer_id: 'Table 4', only_dinein: true };
    Object.assign(responses, { table: guest, 'table-2': guest });
    await start();
    state.dispatch(new SetQvToken('table'));
    await delay(0);
    responses['table'] = refusedError;
    const loading = session.loadCustomer();
    session.renewToken('table-2');
    await loading;
    await delay(0);
    expect(authState()).toEqual(['Table 4', 'table-2', 'login_completed']);
  });

  it('clears the order type if a new customer signed in in another window while this window was inactive', async () => {
    await start('anna');
    state.dispatch(new SetOrderPickup(true));
    localStorage.setItem('qv_token', 'nikos');
    responses['anna'] = refusedError;
    tokenRefused.next();
    await expect.poll(authState).toEqual(['Nikos', 'nikos', 'login_completed']);
    expect(state.now(({ deliveryMethodAddress }) => deliveryMethodAddress.orderPickup)).toBeNull();
  });

  it('switches to the customer who has signed in while the page was in the back/forward cache', async () => {
    localStorage.setItem('tokenMobile', '690');
    await start('anna');
    responses['nikos'] = new Promise(() => {});
    window.dispatchEvent(new Event('pagehide'));
    localStorage.setItem('qv_token', 'nikos');
    localStorage.setItem('tokenMobile', '691');
    window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }));
    await delay(0);
    expect(authState()).toEqual([undefined, 'nikos', 'login_loading']);
  });

  it('keeps a guest’s order type if they have signed in while the page was in the back/forward cache', async () => {
    await start();
    state.dispatch(new SetOrderPickup(true));
    window.dispatchEvent(new Event('pagehide'));
    localStorage.setItem('tokenMobile', '690');
    localStorage.setItem('qv_token', 'anna');
    window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }));
    await delay(0);
    expect(authState()).toEqual(['Anna', 'anna', 'login_completed']);
    expect(state.now(({ deliveryMethodAddress }) => deliveryMethodAddress.orderPickup)).toBe(true);
  });

  it('removes the former token before it saves the next one, so that other windows notice the sign-out', async () => {
    await start();
    localStorage.setItem('qv_token', 'anna');
    const remove = vi.spyOn(Storage.prototype, 'removeItem');
    session.acceptToken('nikos');
    expect([remove.mock.calls, savedToken()]).toEqual([[['qv_token']], 'nikos']);
  });

  it('reloads the customer’s record with the stamps, and removes stamps that have become a coupon', async () => {
    const stamps = (...times: number[]) => times.map(timestamp => ({ timestamp, status: 'active' }));
    const stampTimes = () =>
      state.now(({ loyaltySystem }) => loyaltySystem.userLoyaltyProducts?.map(stamp => stamp.timestamp));
    loyaltyapp = { products: stamps(1, 2, 3) };
    await start('anna');
    loyaltyapp = { products: stamps(3) };
    const loading = session.loadCustomer();
    state.dispatch(new AddUpdateUserLoyaltyProductsFromSocket(stamps(4)[0]));
    await loading;
    expect(stampTimes()).toEqual([4, 3]);
    loyaltyapp = undefined;
    await session.loadCustomer();
    expect(stampTimes()).toEqual([]);
  });

  it('requests the customer again if the response contains no customer', async () => {
    responses['anna'] = {};
    await start('anna');
    responses['anna'] = { customer_id: 'Anna' };
    alive.next();
    await delay(0);
    expect(authState()).toEqual(['Anna', 'anna', 'login_completed']);
  });

  it('does not start when another window only renews its token', async () => {
    await start();
    localStorage.setItem('qv_token', 'anna-2');
    window.dispatchEvent(new StorageEvent('storage', { key: 'qv_token', oldValue: 'anna', newValue: 'anna-2' }));
    await delay(0);
    expect(authState()).toEqual([undefined, null, 'no_login']);
  });

  it('keeps the shared account of a table separate from the customer in other windows', async () => {
    responses['table'] = { customer_id: 'Table 4', only_dinein: true };
    await start();
    state.dispatch(new SetQvToken('table'));
    await delay(0);
    await changeTokenElsewhere('anna');
    expect(authState()[0]).toBe('Table 4');
    session.renewToken('table');
    await changeTokenElsewhere(null);
    expect(authState()[0]).toBe('Table 4');
    await changeTokenElsewhere('anna');
    session.signOut();
    expect(savedToken()).toBe('anna');
  });

  it('loads the record after each sign-in, but not after the renewal of a token', async () => {
    await start('anna');
    session.renewToken('anna-2');
    await delay(0);
    session.renewCustomer();
    expect(requestedTokens).toEqual(['anna']);
    expect(savedToken()).toBe('anna-2');

    session.signOut();
    session.acceptToken('nikos');
    await delay(0);
    expect(authState()).toEqual(['Nikos', 'nikos', 'login_completed']);
  });

  it('ignores a record that arrives after the sign-out', async () => {
    let respond!: (customer: Partial<Customer>) => void;
    responses['anna'] = new Promise(resolve => (respond = resolve));
    await start('anna');
    session.signOut();
    respond({ customer_id: 'Anna' });
    await delay(0);
    expect(authState()).toEqual([undefined, null, 'no_login']);
  });

  it('never saves the token of a table’s shared account in localStorage, which all windows share', async () => {
    responses['table'] = { customer_id: 'Table 4', only_dinein: true };
    await start();
    state.dispatch(new SetQvToken('table'));
    await delay(0);
    expect(savedToken()).toBeNull();
    session.renewToken('table');
    expect(savedToken()).toBeNull();
    session.acceptToken('table');
    await delay(0);
    expect(savedToken()).toBeNull();
  });

  it.each([
    ['1700000000000', null],
    ['do_not_navigate1700000000000', true],
  ])(
    'ends when external code sets a sign-out flag, and keeps the order type only if the flag requires it: %s',
    async (flag, orderPickup) => {
      await start('anna');
      localStorage.setItem('deliveryMethodAddress', '{"orderPickup":true}');
      state.dispatch(new SetOrderPickup(true), new SetLogoutFlagTimestamp(flag));
      await delay(0);
      expect(authState()).toEqual([undefined, null, 'no_login']);
      expect(state.now(({ deliveryMethodAddress }) => deliveryMethodAddress.orderPickup)).toBe(orderPickup);
      expect(Object.keys(localStorage)).toEqual(orderPickup ? ['deliveryMethodAddress'] : []);
    },
  );
});
