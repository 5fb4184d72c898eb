import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import type { Order } from '../src/core/records/order';
import type { Reservation } from '../src/core/records/reservation';
import { stampCards } from './data/stamp-cards';
import { type EarlierOrder, addEarlier } from './history';
import { moveOrders } from './order-progress';
import { type KeptOrder, changeOrder } from './orders';
import { type KeptReservation, changeReservation } from './reservations';
import type { Fault } from './server/faults';
import { serve } from './server/server';
import { World } from './server/world';
import { issueToken } from './sign-in';
import { sellStamped } from './stamps';

interface Options {
  /** 0 takes any free one. */
  port?: number;
  now?: () => number;
  /** Folder of the built app. */
  root?: string;
  /** Reads what the back end has to say, one-time codes among it. */
  log?: (line: string) => void;
  /** Store and courier do their part; in tests `changeOrder` does. */
  moving?: boolean;
}

const builtApp = resolve(import.meta.dirname, '../dist/app');

/** Starts the demo back end. What it returns are the handles of tests; nothing of them is reachable over the network. */
export async function createDemo({
  port = 0,
  now = Date.now,
  root = builtApp,
  log = () => undefined,
  moving,
}: Options = {}) {
  const world = new World(now, log);
  const server = serve(world, resolve(root));
  const moves = moving && setInterval(() => moveOrders(world.call({})), 1000);
  await new Promise<void>((done, fail) => server.once('error', fail).listen(port, '127.0.0.1', done));

  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,

    /** Forgets everything: customers, faults, requests, time and group, and what the last page has still sent. */
    reset() {
      server.closeAllConnections();
      world.reset();
    },
    close: () => {
      world.reset();
      if (moves) clearInterval(moves);
      server.close();
      server.closeAllConnections();
    },

    /** The valid one-time code of a number. */
    code(mobile: string) {
      const code = world.state.codes.get(mobile)?.code;
      if (!code) throw new Error(`No code is waiting for ${mobile}`);
      return code;
    },
    /** A token, as `qv_token` in the device's storage it starts the app signed in. */
    signIn: (mobile: string) => issueToken(world.state, mobile, world.now()),

    /** An order of this customer's, as far along as it says. */
    addOrder(mobile: string, order: EarlierOrder = {}) {
      const customer = world.state.customers.get(mobile);
      if (!customer) throw new Error(`${mobile} has not signed in yet`);
      return addEarlier({ ...world.call({}), customer }, order);
    },
    /** The store, the courier or the bank reports something. */
    changeOrder: (order: KeptOrder, changes: Partial<Order>) => changeOrder(world.call({}), order, changes),
    changeReservation: (reservation: KeptReservation, changes: Partial<Reservation>) =>
      changeReservation(world.call({}), reservation, changes),

    /** The till sells things that count for a stamp card. */
    sell(mobile: string, card: string, times = 1) {
      const customer = world.state.customers.get(mobile);
      const rule = stampCards.rules?.find(({ loyalty_product_rule_id: id }) => id === card);
      if (!customer || !rule) throw new Error(`${mobile} has no card "${card}"`);
      for (let i = 0; i < times; i++) sellStamped(world.call({}), customer, rule);
    },

    /** What happens to the next call of an operation, a file or a channel message; returns what mends it early. */
    next: (name: string, fault: Fault) => world.faults.next(name, fault),
    /** Ends both channels; the app may connect again at once. */
    dropChannels: () => world.channels.drop(),
    /** Ends them and lets none open until called with false. */
    holdChannels: (held = true) => world.channels.hold(held),
    /** An event to the open user channels of a customer. */
    send: (mobile: string, event: object) => world.channels.tell({ mobile }, event),

    /** Answers come as late as on a phone network, after a reset at once again. */
    slow: (seed: string) => world.line.slow(seed),

    /** What was asked so far, files and channel messages too. */
    asked: (name: string) => world.requests.filter(request => request.name === name),
    /** The group that localhost shows from the next start of the app on. */
    group: (name: string) => void (world.group = name),
    /** Sets the clock, which runs on from there. */
    at: (time: string | number) => world.goTo(new Date(time).getTime()),
    now: world.now,

    get requests() {
      return world.requests;
    },
    get customers() {
      return world.state.customers;
    },
    get state() {
      return world.state;
    },
  };
}

export type Demo = Awaited<ReturnType<typeof createDemo>>;
