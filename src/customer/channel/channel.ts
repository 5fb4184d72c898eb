import { DestroyRef, Injectable, InjectionToken, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { delay } from 'es-toolkit';
import {
  EMPTY,
  Subject,
  debounceTime,
  exhaustMap,
  fromEvent,
  interval,
  merge,
  startWith,
  switchMap,
  take,
  takeUntil,
  timer,
} from 'rxjs';
import type { AnonymousEvent, SocketRequest, UserEvent } from '../../core/records/channel';
import { settings } from '../../core/settings';
import { SetInternetConnectedFlag } from '../../core/store/auth';
import type { AppState } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { paused, resumed } from '../../platform/app';
import { AnalyticsService } from '../analytics/analytics';
import { validEventOf, isKeepAlive, parseMessage } from './channel-messages';

export const OPEN_SOCKET = new InjectionToken<(address: string) => WebSocket>('open socket', {
  factory: () => address => new WebSocket(address),
});

/** Everybody's channel, or the own one of a signed-in customer. */
export type ChannelKind = 'anonymous' | 'customer';

const reportNames = { anonymous: 'qv_socket', customer: 'user_socket' };
const testRequest: SocketRequest = { type: 'user-test-connection' };

const selectCustomerId = ({ auth }: AppState) => (auth.qv_token && auth.user?.customer_id) || null;

/**
 * The one connection on which the server speaks by itself. When it ends, for whatever reason, the next one opens:
 * a customer's own while somebody is signed in, else everybody's.
 */
@Injectable({ providedIn: 'root' })
export class Channel {
  readonly opened = new Subject<ChannelKind>();
  /** The server has answered: after each opening, and every minute from then on. */
  readonly alive = new Subject<void>();
  /** The server has not answered for too long: what it has told meanwhile is lost. */
  readonly silent = new Subject<void>();
  /** The server does not let the customer in, or there is no network. */
  readonly refused = new Subject<void>();
  readonly events = { anonymous: new Subject<AnonymousEvent>(), customer: new Subject<UserEvent>() };

  private readonly state = injectState();
  private readonly analytics = inject(AnalyticsService);
  private readonly openSocket = inject(OPEN_SOCKET);
  private readonly owner = inject(DestroyRef);
  private readonly testSent = new Subject<void>();
  /** With the reason, where the other side has ended it. */
  private readonly closed = new Subject<number | undefined>();
  /** A message waits for a connection. */
  private readonly connectionNeeded = new Subject<void>();
  private socket?: WebSocket;
  private customerId: string | null = null;
  /** To connect, since a connection was last up. */
  private attempts = 0;

  /** Opens the first connection, and from then on keeps one open. */
  startListening() {
    if (!settings().qvsocketUrl) return;

    interval(55_000)
      .pipe(takeUntilDestroyed(this.owner))
      .subscribe(() => this.testConnection());

    // A server that falls silent is left. A paused app hears nothing, which is no silence; it counts again from the
    // next test on, which may go into a connection that died meanwhile. Browsers wake a hidden page once a minute, and its
    // test goes out no sooner.
    const testTimeout = timer(65_000).pipe(takeUntil(merge(this.closed, paused)));
    const unanswered = this.alive.pipe(
      startWith(undefined),
      switchMap(() =>
        this.testSent.pipe(
          startWith(undefined),
          exhaustMap(() => testTimeout),
        ),
      ),
    );
    // A customer who comes back looks for news: after three seconds without an answer, a new connection opens.
    const resumeTimeout = timer(3000).pipe(takeUntil(merge(this.alive, this.closed, paused)));
    const unansweredOnResume = resumed.pipe(switchMap(() => (this.testConnection() ? resumeTimeout : EMPTY)));
    merge(unanswered, unansweredOnResume)
      .pipe(takeUntilDestroyed(this.owner))
      .subscribe(() => {
        this.report('heart_beat_timeout_called', this.readiness());
        this.disconnect();
        this.silent.next();
      });

    const retryNow = merge(this.connectionNeeded, resumed, fromEvent(window, 'online'));
    this.closed
      .pipe(
        debounceTime(1000),
        switchMap(code => merge(timer(this.retryDelay(code)), retryNow).pipe(take(1))),
        takeUntilDestroyed(this.owner),
      )
      .subscribe(() => {
        this.report('reconnect_socket_called', this.readiness());
        this.connect();
      });

    this.state.dispatch(new SetInternetConnectedFlag(false));
    this.connect();
    this.state.watch(selectCustomerId).subscribe(customer => {
      if (customer !== this.customerId) this.disconnect();
    });
  }

  /** Waits up to six seconds for a connection, if need be of one kind; answers whether the message went out. */
  async send(request: SocketRequest, kind?: ChannelKind): Promise<boolean> {
    for (let tries = 1; !this.sendNow(kind ?? this.kind(), request); tries++) {
      if (tries === 4) return false;
      this.connectionNeeded.next();
      await delay(2000);
    }
    return true;
  }

  /** On this kind of channel, now or not at all. */
  sendNow(kind: ChannelKind, request: SocketRequest): boolean {
    return kind === this.kind() && this.transmit(request);
  }

  /** How many milliseconds pass until the next attempt, after the second that `debounceTime` adds. */
  private retryDelay(code?: number) {
    // So that not all customers come back to a restarted server in the same moment.
    const randomSeconds = code ? 3 * Math.random() : 0;
    const attempt = this.attempts++;
    // After a minute or so the connection may be barred for good.
    return 1000 * (randomSeconds + (attempt < 12 ? Math.min(attempt, 5) : 30));
  }

  private connect() {
    const { auth, developerMode } = this.state.now(state => state);
    this.customerId = this.state.now(selectCustomerId);
    const kind = this.kind();
    const stage = developerMode.developerMode ? 'dev' : 'prod';
    const urls = {
      anonymous: `${settings().qvsocketUrl}/${stage}`,
      customer: `${settings().qvusersUrl}/${stage}?Authorizer="${auth.qv_token}"`,
    };

    const socket = this.openSocket(urls[kind]);
    socket.onopen = () => {
      this.report(`on_open_${reportNames[kind]}`);
      this.attempts = 0;
      this.testConnection();
      this.state.dispatch(new SetInternetConnectedFlag(true));
      this.opened.next(kind);
    };
    socket.onerror = () => this.report(`on_error_${reportNames[kind]}`);
    socket.onclose = ({ code }) => {
      const refused = kind === 'customer' && this.attempts > 0;
      this.disconnect(code);
      if (refused) this.refused.next();
    };
    socket.onmessage = ({ data }) => this.receive(kind, data);
    this.socket = socket;
    // A browser may go on trying for minutes, long after the network is back.
    timer(15_000)
      .pipe(takeUntil(merge(this.opened, this.closed)), takeUntilDestroyed(this.owner))
      .subscribe(() => this.disconnect());
  }

  /** Nothing that the old connection may still say or do reaches the next one. */
  private disconnect(code?: number) {
    const { socket } = this;
    if (!socket) return;
    this.report(`on_close_${reportNames[this.kind()]}`, code);
    socket.onopen = socket.onerror = socket.onclose = socket.onmessage = null;
    socket.close();
    this.socket = undefined;
    this.state.dispatch(new SetInternetConnectedFlag(false));
    this.closed.next(code);
  }

  private transmit(request: SocketRequest) {
    const { socket } = this;
    if (socket?.readyState === WebSocket.OPEN) {
      socket.send(JSON.stringify(request));
      return true;
    }
    // Without a network, a connection can take minutes to close.
    if (socket && socket.readyState !== WebSocket.CONNECTING) this.disconnect();
    return false;
  }

  private testConnection(): boolean {
    const readyState = this.readiness();
    const sent = this.transmit(testRequest);
    if (sent) this.testSent.next();
    else this.report('error_send_socket_message_test_user_connection', readyState);
    return sent;
  }

  private receive(kind: ChannelKind, text: string) {
    const message = parseMessage(text);
    if (isKeepAlive(message)) return this.alive.next();
    const event = validEventOf(kind, message);
    if (event) this.events[kind].next(event as never);
  }

  private kind(): ChannelKind {
    return this.customerId ? 'customer' : 'anonymous';
  }

  private readiness() {
    return this.socket?.readyState || 'readyStateIsNull';
  }

  private report(action_id: string, comment?: string | number) {
    this.analytics.report(action_id, { comment });
  }
}
