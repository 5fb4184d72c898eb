import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import type { Order } from '../src/core/records/order';
import type { Reservation } from '../src/core/records/reservation';
import { stampCards } from './data/stamp-cards';
import { type EarlierOrder, addEarlierOrder } from './history';
import { advanceOrders } from './order-progress';
import { type StoredOrder, changeOrder } from './orders';
import { type StoredReservation, changeReservation } from './reservations';
import { Backend } from './server/backend';
import type { Fault } from './server/faults';
import { serve } from './server/server';
import { issueToken } from './sign-in';
import { addStamp } from './stamps';

interface Options {
  /** Port of the server; 0 chooses any free port. */
  port?: number;
  /** Address on which the server listens. By default, only this computer can reach it. */
  host?: string;
  now?: () => number;
  /** Folder of the built app. */
  root?: string;
  /** Receives messages for the developer, such as one-time codes. */
  log?: (line: string) => void;
  /** Advances orders automatically, as store and courier would. Tests call `changeOrder` instead. */
  simulateProgress?: boolean;
}

const builtApp = resolve(import.meta.dirname, '../dist/app');

/** Starts the demo back end. Returns functions with which tests control it. */
export async function createDemo({
  port = 0,
  host = '127.0.0.1',
  now = Date.now,
  root = builtApp,
  log = () => undefined,
  simulateProgress,
}: Options = {}) {
  const backend = new Backend(now, log);
  const server = serve(backend, resolve(root));
  const timer = simulateProgress && setInterval(() => advanceOrders(backend.createCall({})), 1000);
  await new Promise<void>((done, fail) => server.once('error', fail).listen(port, host, done));

  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,

    /** Restores the initial state. Closes all connections, so that late requests of an earlier test have no effect. */
    reset() {
      server.closeAllConnections();
      backend.reset();
    },
    close: () => {
      backend.reset();
      if (timer) clearInterval(timer);
      server.close();
      server.closeAllConnections();
    },

    /** Returns the valid one-time code for a mobile number. */
    code(mobile: string) {
      const code = backend.state.codes.get(mobile)?.code;
      if (!code) throw new Error(`No code is waiting for ${mobile}`);
      return code;
    },
    /** Returns a token. Saved as `qv_token` in localStorage, it makes the app start signed in. */
    signIn: (mobile: string) => issueToken(backend.state, mobile, backend.now()),

    /** Adds an order to the customer's history, in any status. */
    addOrder(mobile: string, order: EarlierOrder = {}) {
      const customer = backend.state.customers.get(mobile);
      if (!customer) throw new Error(`${mobile} has not signed in yet`);
      return addEarlierOrder({ ...backend.createCall({}), customer }, order);
    },
    /** Changes an order as the store, the courier or the bank would, and sends the event to the customer. */
    changeOrder: (order: StoredOrder, changes: Partial<Order>) => changeOrder(backend.createCall({}), order, changes),
    changeReservation: (reservation: StoredReservation, changes: Partial<Reservation>) =>
      changeReservation(backend.createCall({}), reservation, changes),

    /** Adds stamps to a card, as the till does for each product sold. */
    addStamps(mobile: string, card: string, times = 1) {
      const customer = backend.state.customers.get(mobile);
      const rule = stampCards.rules?.find(({ loyalty_product_rule_id: id }) => id === card);
      if (!customer || !rule) throw new Error(`${mobile} has no card "${card}"`);
      for (let i = 0; i < times; i++) addStamp(backend.createCall({}), customer, rule);
    },

    /**
     * Causes a fault in the next request with this name: an operation, a file, or the `type` of a WebSocket message.
     * Returns a function that removes the fault.
     */
    nextRequest: (name: string, fault: Fault) => backend.faults.add(name, fault),
    /** Closes all WebSockets. The app can reconnect immediately. */
    dropChannels: () => backend.channels.drop(),
    /** Closes all WebSockets and refuses new ones until called with false. */
    blockChannels: (blocked = true) => backend.channels.block(blocked),
    /** Sends an event to all open WebSockets of a customer. */
    sendEvent: (mobile: string, event: object) => backend.channels.sendEvent({ mobile }, event),

    /** Delays responses as on a phone network, until the next `reset`. */
    slowDown: (seed: string) => backend.slowNetwork.start(seed),

    /** Returns the requests with this name: an operation, a file, or the `type` of a WebSocket message. */
    requestsFor: (name: string) => backend.requests.filter(request => request.name === name),
    /** Sets the group that the app shows on localhost after its next start. */
    setGroup: (name: string) => void (backend.group = name),
    /** Sets the server's clock, which continues from this time. */
    setTime: (time: string | number) => backend.setTime(new Date(time).getTime()),
    now: backend.now,

    get requests() {
      return backend.requests;
    },
    get customers() {
      return backend.state.customers;
    },
    get state() {
      return backend.state;
    },
  };
}

export type Demo = Awaited<ReturnType<typeof createDemo>>;
