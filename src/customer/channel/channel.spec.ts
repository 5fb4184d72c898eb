import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import type { MockInstance } from 'vitest';
import type { Customer } from '../../core/records/customer';
import { useSettings } from '../../core/settings';
import { ClearQvToken, ClearUser, SetQvToken, SetUser } from '../../core/store/auth';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { Channel, OPEN_SOCKET } from './channel';

/** Fake WebSocket. With `open()`, `lose()` and `receive()`, the test acts as the server. */
class FakeSocket {
  readyState: number = WebSocket.CONNECTING;
  readonly sent: { type: string }[] = [];
  readonly openedAt = Date.now();
  onopen?: () => void;
  onclose?: (event: { code: number }) => void;
  onmessage?: (event: { data: string }) => void;

  constructor(readonly address: string) {}

  send(text: string) {
    this.sent.push(JSON.parse(text));
  }
  /** Doesn't emit a `close` event, like a real WebSocket without a network. */
  close() {
    this.readyState = WebSocket.CLOSING;
  }

  open() {
    this.readyState = WebSocket.OPEN;
    this.onopen?.();
  }
  lose() {
    this.readyState = WebSocket.CLOSED;
    this.onclose?.({ code: 1006 });
  }
  receive(message: unknown) {
    this.onmessage?.({ data: typeof message === 'string' ? message : JSON.stringify(message) });
  }
}

const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
const customer: Customer = { customer_id: '1', mobile: '6900000000' };
const couponRequest = { type: 'check_coupon_rule_id', coupon_rule_id: 'pie' } as const;

describe('the WebSocket channel', () => {
  let sockets: FakeSocket[];
  let channel: Channel;
  let state: ReturnType<typeof injectState>;
  let randomSpy: MockInstance<() => number>;
  const lastSocket = () => sockets.at(-1)!;
  const signIn = () => state.dispatch(new SetQvToken('abc'), new SetUser(customer));

  beforeEach(async () => {
    vi.useFakeTimers();
    randomSpy = vi.spyOn(Math, 'random').mockReturnValue(0);
    sockets = [];
    useSettings({ qvsocketUrl: 'wss://qvsocket.example', qvusersUrl: 'wss://qvusers.example' });
    const open = (address: string) => {
      sockets.push(new FakeSocket(address));
      return lastSocket();
    };
    TestBed.configureTestingModule({
      providers: [provideStore(reducers), { provide: OPEN_SOCKET, useValue: open }],
    });
    state = TestBed.runInInjectionContext(injectState);
    channel = TestBed.inject(Channel);
    channel.startListening();
    await wait(0);
  });

  it('reconnects with growing delays, which a successful connection resets', async () => {
    lastSocket().open();
    const delays: number[] = [];
    const fail = async () => {
      const [formerCount, lostAt] = [sockets.length, Date.now()];
      lastSocket().lose();
      await wait(7);
      expect(sockets).toHaveLength(formerCount + 1);
      delays.push(Math.round((lastSocket().openedAt - lostAt) / 1000));
    };
    for (let i = 0; i < 7; i++) await fail();
    lastSocket().open();
    await fail();
    expect(delays).toEqual([1, 2, 3, 4, 5, 6, 6, 1]);
  });

  it('adds a random delay only if the server closed the connection, so that not all apps reconnect at once', async () => {
    randomSpy.mockReturnValue(0.9);
    lastSocket().open();
    lastSocket().lose();
    await wait(3.6);
    expect(sockets).toHaveLength(1);
    await wait(0.2);
    expect(sockets).toHaveLength(2);
    lastSocket().open();
    signIn();
    await wait(1.1);
    expect(sockets).toHaveLength(3);
  });

  it.each([
    ['the network is back', () => window.dispatchEvent(new Event('online'))],
    ['a message has to be sent', () => void channel.send(couponRequest)],
  ])('waits 30 seconds after many failures, but reconnects immediately if %s', async (_, reconnect) => {
    for (let failures = 12; failures; failures--) {
      lastSocket().lose();
      await wait(7);
    }
    const socketCount = sockets.length;
    lastSocket().lose();
    await wait(29);
    expect(sockets).toHaveLength(socketCount);
    reconnect();
    await wait(0);
    expect(sockets).toHaveLength(socketCount + 1);
  });

  it('sends a message exactly once after a short interruption', async () => {
    lastSocket().open();
    lastSocket().lose();
    const sent = channel.send(couponRequest);
    await wait(1.1);
    lastSocket().open();
    await wait(10);
    expect(await sent).toBe(true);
    expect(sockets.flatMap(socket => socket.sent).filter(({ type }) => type === couponRequest.type)).toEqual([
      couponRequest,
    ]);
  });

  it('returns false from `send()` if the message can’t be sent within six seconds', async () => {
    const sent = channel.send(couponRequest);
    await wait(6);
    lastSocket().open();
    expect(await sent).toBe(false);
    expect(lastSocket().sent).toEqual([{ type: 'user-test-connection' }]);
  });

  it("switches to the customer's channel after a sign-in, and back after a sign-out", async () => {
    lastSocket().open();
    signIn();
    await wait(1.1);
    expect(lastSocket().address).toBe('wss://qvusers.example/prod?Authorizer="abc"');
    expect(sockets).toHaveLength(2);

    lastSocket().open();
    state.dispatch(new SetQvToken('renewed'));
    await wait(5);
    expect(sockets, 'a renewed token needs no new channel').toHaveLength(2);

    state.dispatch(new ClearUser(), new ClearQvToken());
    await wait(1.1);
    expect(lastSocket().address).toBe('wss://qvsocket.example/prod');
  });

  it('emits only the events of the current connection', async () => {
    const events: unknown[] = [];
    channel.events.anonymous.subscribe(event => events.push(event));
    channel.events.customer.subscribe(event => events.push(event));
    const [firstSocket] = sockets;
    firstSocket.open();
    firstSocket.receive('{"event":');
    firstSocket.receive({ event: 'login', qv_token: 'abc' });
    signIn();
    await wait(1.1);
    firstSocket.receive({ event: 'login', qv_token: 'late' });
    firstSocket.lose();
    lastSocket().open();
    lastSocket().receive({ event: 'points_updated' });
    await wait(5);
    expect(events).toEqual([{ event: 'login', qv_token: 'abc' }, { event: 'points_updated' }]);
    expect(sockets).toHaveLength(2);
  });

  it('reconnects if a new connection never responds', async () => {
    lastSocket().open();
    lastSocket().receive({ statusCode: 200, connectionId: 'x' });
    lastSocket().lose();
    await wait(1.1);
    lastSocket().open();
    await wait(64);
    expect(sockets).toHaveLength(2);
    await wait(3);
    expect(sockets).toHaveLength(3);
  });

  it('reconnects if a connection does not open within 15 seconds', async () => {
    lastSocket().open();
    lastSocket().lose();
    await wait(1.1);
    await wait(17);
    expect(sockets).toHaveLength(3);
    lastSocket().open();
    await wait(30);
    expect(sockets).toHaveLength(3);
  });

  it("keeps a message for the customer's channel until that channel opens", async () => {
    lastSocket().open();
    const isRenewalSent = channel.send({ type: 'renew_token', languageCode: 'en', token: 'abc' }, 'customer');
    signIn();
    await wait(1.1);
    lastSocket().open();
    await wait(2);
    expect(await isRenewalSent).toBe(true);
    expect(sockets.map(({ sent }) => sent.map(({ type }) => type))).toEqual([
      ['user-test-connection'],
      ['user-test-connection', 'renew_token'],
    ]);
  });

  it('reconnects if the server stops responding', async () => {
    lastSocket().open();
    lastSocket().receive({ statusCode: 500, connectionId: 'x' });
    await wait(54);
    lastSocket().receive({ statusCode: 200, connectionId: 'x' });
    await wait(64);
    expect(sockets).toHaveLength(1);
    await wait(2.2);
    expect(sockets).toHaveLength(2);
  });

  it('reconnects after a change of the network if the connection no longer responds', async () => {
    lastSocket().open();
    lastSocket().receive({ statusCode: 200, connectionId: 'x' });
    window.dispatchEvent(new Event('online'));
    await wait(4.1);
    expect(sockets).toHaveLength(2);
  });

  it('reconnects without waiting for the old connection to close', async () => {
    lastSocket().open();
    lastSocket().close();
    void channel.send(couponRequest);
    await wait(1.1);
    lastSocket().open();
    await wait(1.1);
    expect(lastSocket().sent).toContainEqual(couponRequest);
  });
});
