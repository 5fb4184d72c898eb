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

/** Kind of connection: `anonymous` for guests, `customer` for signed-in customers. */
export type ChannelKind = 'anonymous' | 'customer';

const analyticsNames = { anonymous: 'qv_socket', customer: 'user_socket' };
const testRequest: SocketRequest = { type: 'user-test-connection' };

const selectCustomerId = ({ auth }: AppState) => (auth.qv_token && auth.user?.customer_id) || null;

/**
 * The WebSocket to the server. Whenever it closes, a new one opens: the customer's own channel if somebody is signed
 * in, otherwise the channel for guests.
 */
@Injectable({ providedIn: 'root' })
export class Channel {
  readonly opened = new Subject<ChannelKind>();
  /** Emits when the server has responded to a test of the connection: after each opening, then about every minute. */
  readonly alive = new Subject<void>();
  /** Emits when the server has not responded in time: events may have been lost. */
  readonly timedOut = new Subject<void>();
  /** Emits when the customer's channel can't be opened: the token was refused, or there is no network. */
  readonly refused = new Subject<void>();
  readonly events = { anonymous: new Subject<AnonymousEvent>(), customer: new Subject<UserEvent>() };

  private readonly state = injectState();
  private readonly analytics = inject(AnalyticsService);
  private readonly openSocket = inject(OPEN_SOCKET);
  private readonly destroyRef = inject(DestroyRef);
  private readonly testSent = new Subject<void>();
  /**
   * Emits when the connection has closed. The value is the close code; `undefined` if the app closed the connection.
   */
  private readonly closed = new Subject<number | undefined>();
  /** Emits when a message needs a connection. */
  private readonly connectionNeeded = new Subject<void>();
  private socket?: WebSocket;
  private customerId: string | null = null;
  /** Number of attempts to connect since the last connection was open. */
  private attempts = 0;

  /** Opens the first connection, and reconnects whenever it closes. */
  startListening() {
    if (!settings().qvsocketUrl) return;

    interval(55_000)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.testConnection());

    // Reconnects if the server doesn't respond to a test within 65 seconds. The limit is that long because the timers
    // of hidden pages run only once a minute. The timer stops while the app is paused, because responses can't arrive
    // then.
    const testTimeout = timer(65_000).pipe(takeUntil(merge(this.closed, paused)));
    const testUnanswered = this.alive.pipe(
      startWith(undefined),
      switchMap(() =>
        this.testSent.pipe(
          startWith(undefined),
          exhaustMap(() => testTimeout),
        ),
      ),
    );
    // A customer who returns to the app expects current data. So the app then reconnects after only three seconds
    // without a response. It does the same after a change of the network, because iPhones don't close the connection.
    const resumedOrOnline = merge(resumed, fromEvent(window, 'online'));
    const resumeTimeout = timer(3000).pipe(takeUntil(merge(this.alive, this.closed, paused)));
    const unansweredOnResume = resumedOrOnline.pipe(switchMap(() => (this.testConnection() ? resumeTimeout : EMPTY)));
    merge(testUnanswered, unansweredOnResume)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        this.report('heart_beat_timeout_called', this.readyState());
        this.disconnect();
        this.timedOut.next();
      });

    const retryNow = merge(this.connectionNeeded, resumedOrOnline);
    this.closed
      .pipe(
        debounceTime(1000),
        switchMap(code => merge(timer(this.retryDelay(code)), retryNow).pipe(take(1))),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => {
        this.report('reconnect_socket_called', this.readyState());
        this.connect();
      });

    this.state.dispatch(new SetInternetConnectedFlag(false));
    this.connect();
    this.state.watch(selectCustomerId).subscribe(customerId => {
      if (customerId !== this.customerId) this.disconnect();
    });
  }

  /**
   * Sends a message. If no connection is open, waits for one up to six seconds. With `kind`, only a connection of that
   * kind counts. Resolves with false if the message wasn't sent.
   */
  async send(request: SocketRequest, kind?: ChannelKind): Promise<boolean> {
    for (let tries = 1; !this.sendNow(kind ?? this.kind(), request); tries++) {
      if (tries === 4) return false;
      this.connectionNeeded.next();
      await delay(2000);
    }
    return true;
  }

  /** Sends the message if a channel of this kind is open. Returns whether it was sent. */
  sendNow(kind: ChannelKind, request: SocketRequest): boolean {
    return kind === this.kind() && this.transmit(request);
  }

  /** Returns the delay before the next attempt to connect, in milliseconds. `startListening()` adds another second. */
  private retryDelay(code?: number) {
    // `code` is undefined if the app itself closed the connection. Otherwise the server may have restarted, and a
    // random delay prevents all apps from reconnecting at the same moment.
    const randomSeconds = code ? 3 * Math.random() : 0;
    const attempt = this.attempts++;
    // After about a minute of failures, tries only every 30 seconds, since the connection may be blocked permanently.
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
      this.report(`on_open_${analyticsNames[kind]}`);
      this.attempts = 0;
      this.testConnection();
      this.state.dispatch(new SetInternetConnectedFlag(true));
      this.opened.next(kind);
    };
    socket.onerror = () => this.report(`on_error_${analyticsNames[kind]}`);
    socket.onclose = ({ code }) => {
      const wasRefused = kind === 'customer' && this.attempts > 0;
      this.disconnect(code);
      if (wasRefused) this.refused.next();
    };
    socket.onmessage = ({ data }) => this.receive(kind, data);
    this.socket = socket;
    // Gives up after 15 seconds. Browsers may keep trying for minutes, even when the network is back.
    timer(15_000)
      .pipe(takeUntil(merge(this.opened, this.closed)), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.disconnect());
  }

  /** Closes the connection. Removes its handlers first, so that late events are ignored. */
  private disconnect(code?: number) {
    const { socket } = this;
    if (!socket) return;
    this.report(`on_close_${analyticsNames[this.kind()]}`, code);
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
    // Replaces a closing connection at once. Without a network, its `close` event can take minutes.
    if (socket && socket.readyState !== WebSocket.CONNECTING) this.disconnect();
    return false;
  }

  private testConnection(): boolean {
    const readyState = this.readyState();
    const sent = this.transmit(testRequest);
    if (sent) this.testSent.next();
    else this.report('error_send_socket_message_test_user_connection', readyState);
    return sent;
  }

  private receive(kind: ChannelKind, text: string) {
    const message = parseMessage(text);
    const event = validEventOf(kind, message);
    if (event) this.events[kind].next(event as never);
    else if (isKeepAlive(message)) this.alive.next();
  }

  private kind(): ChannelKind {
    return this.customerId ? 'customer' : 'anonymous';
  }

  private readyState() {
    return this.socket?.readyState || 'readyStateIsNull';
  }

  private report(action_id: string, comment?: string | number) {
    this.analytics.report(action_id, { comment });
  }
}
