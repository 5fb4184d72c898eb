import { Injectable, inject } from '@angular/core';
import { clamp, delay } from 'es-toolkit';
import { concatMap, filter, firstValueFrom, map, race, timer } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import { LocalStorage } from '../../core/data/local-storage';
import { isTooLate } from '../../core/data/too-late';
import { withLock } from '../../core/data/with-lock';
import type { CreateOrderResponse, Order, OrderRequest, InFlightOrder } from '../../core/records/order';
import { setServerTime } from '../../core/server-time';
import type { AppState } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { CustomerRecord } from '../../customer/record/customer-record';
import { orderFingerprint } from './order-fingerprint';
import { endingOf, isBooking } from './order-or-booking';
import { candidatesFor, holdsAll } from './order-under-way';

const minute = 60_000;
/** How often an order is sent at most. */
const mostPosts = 2;

/** Another order of the customer's, of which they have yet to hear. Without a status it has failed. */
export interface EarlierOrder extends Partial<Pick<Order, 'status' | 'grand_total'>> {
  /** What it came of, where that had been given up for lost. */
  request?: OrderRequest;
}

/** The server has made or refused it. Without an answer it isn't known whether there is an order. */
export interface Sent {
  end: 'sent';
  sent: InFlightOrder;
  answer?: CreateOrderResponse;
}

/** What has become of an order that the customer wants. */
export type Outcome =
  | Sent
  /** It waits until the customer knows of another one. */
  | { end: 'held-back'; earlier: EarlierOrder }
  /** Another window has brought it to its end, and told the customer. */
  | { end: 'elsewhere'; made: boolean };

/**
 * Brings an order to the server and finds out what has become of it. Until then the device remembers it, and one window
 * at a time sends. When the customer presses again, after a failure, a reload or in another window, the same order goes
 * on if all that they agree to is the same; if not, the earlier one is brought to its end first.
 */
@Injectable({ providedIn: 'root' })
export class OrderSender {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly device = inject(LocalStorage);
  private readonly analytics = inject(AnalyticsService);
  private readonly record = inject(CustomerRecord);
  private readonly lists = inject(CustomerLists);

  /**
   * By `conclude`, what is made leaves the cart and is on show before the device forgets that it was under way: whatever
   * page ends in between, the next one sees to the rest.
   */
  run(wanted: InFlightOrder, conclude: (outcome: Sent) => unknown): Promise<Outcome> {
    const before = this.device.read('lastOrder')?.made_at;
    return withLock('order', async () => {
      const last = this.device.read('lastOrder');
      // Windows at one store share the cart: what was in it has just been ordered.
      const isNews = last && last.made_at !== before && sharesCart(wanted, last);
      if (isNews && last.agreed === orderFingerprint(wanted)) return { end: 'elsewhere', made: true };
      const begun = this.remembered().find(order => isSame(order, wanted));
      // What was sent before and isn't under way any more has come to its end.
      if (wanted.posts && (!begun || begun.lost)) return { end: 'elsewhere', made: false };
      if (isNews) return { end: 'held-back', earlier: { status: 'pending', grand_total: last.grand_total } };
      const earlier = wanted.posts ? undefined : await this.endOthers(wanted);
      if (earlier) return { end: 'held-back', earlier };
      return this.settle(begun ?? wanted, wanted.posts, conclude);
    });
  }

  /** The order that another page of this customer's is sending, or was when it ended. */
  unfinished(): InFlightOrder | undefined {
    return this.remembered().find(({ lost }) => !lost);
  }

  /** The customer knows of this order and wants another one: it is the answer to no later press. */
  setApart(known: Order) {
    const isKnown = (order: InFlightOrder) =>
      this.state.now(state => candidatesFor(order, state)).some(({ order_id }) => order_id === known.order_id);
    this.remember(this.remembered().filter(order => !order.lost || !isKnown(order)));
  }

  forget() {
    this.device.remove('orderUnderWay', 'lastOrder');
  }

  /** Those whose end this customer doesn't know; after an hour they have found out. */
  private remembered(): InFlightOrder[] {
    const customer_id = this.state.user()?.customer_id;
    const all = this.device.read('orderUnderWay') ?? [];
    // A table's own customer signs in anew in each window.
    const kept = all.filter(
      order => Date.now() - order.sent_at < 60 * minute && (!customer_id || customer_id === order.customer_id),
    );
    if (kept.length < all.length) this.remember(kept);
    return customer_id ? kept : [];
  }

  private remember(orders: InFlightOrder[]) {
    if (orders.length) this.device.write('orderUnderWay', orders);
    else this.device.remove('orderUnderWay');
  }

  /** What was known of an order gives way to what is known now; nothing of a customer who has signed out stays. */
  private replace(order: InFlightOrder, ...now: InFlightOrder[]) {
    if (this.isHere(order)) this.remember([...this.remembered().filter(one => !isSame(one, order)), ...now]);
  }

  private isHere({ customer_id }: InFlightOrder) {
    return this.state.user()?.customer_id === customer_id;
  }

  /**
   * A customer who orders something else may have an order already: they were told that it had failed, or have closed
   * its page. What they have changed their mind about is looked for, but not sent again. A booking that another window
   * is sending is a matter of its own.
   */
  private async endOthers(wanted: InFlightOrder): Promise<EarlierOrder | undefined> {
    const others = this.remembered().filter(
      order => !isSame(order, wanted) && (order.lost || !isBooking(order.request)),
    );
    for (const order of others) {
      const { grand_total } = order;
      if (!order.lost && !sharesCart(wanted, order.request)) {
        const { answer } = await this.settle(order, order.posts);
        return { grand_total, status: answer?.success ? (answer.orderItem?.status ?? 'pending') : undefined };
      }
      const made = await this.find(order, restOf(order));
      // It may still turn up, as when the list can't be had.
      this.replace(order, ...(made ? [] : [{ ...order, lost: true }]));
      if (made) return { ...made, request: order.request };
    }
    return undefined;
  }

  /** The device remembers what nobody knows the end of, and tells other windows of what has been made. */
  private async settle(sent: InFlightOrder, posts: number, conclude?: (outcome: Sent) => unknown): Promise<Sent> {
    const answer = sent.made ?? (await this.sendOnce(sent, posts));
    const outcome: Sent = { end: 'sent', sent, answer };
    if (answer?.success && !sent.made && this.isHere(sent)) {
      const { grand_total, request } = sent;
      const agreed = orderFingerprint(sent);
      const { orderItem } = answer;
      this.replace(sent, { ...sent, posts: mostPosts, lost: false, made: { success: true, orderItem } });
      this.device.write('lastOrder', { store_id: request.store_id, made_at: Date.now(), agreed, grand_total });
    }
    await conclude?.(outcome);
    if (!this.isHere(sent)) return outcome;
    this.replace(sent, ...(answer ? [] : [{ ...sent, posts: mostPosts, sent_at: Date.now(), lost: true }]));
    const made = answer?.orderItem?.order_id;
    // Another one that looks alike must not be taken for this one later.
    if (made)
      this.remember(this.remembered().map(order => ({ ...order, earlier: order.earlier?.concat(made) ?? null })));
    return outcome;
  }

  /**
   * Looks for what was sent before. Then, with those that this press has led to already, come two requests at most, one
   * after the other, and the very same: so a server can tell that it has it already.
   */
  private async sendOnce(order: InFlightOrder, posts: number): Promise<CreateOrderResponse | undefined> {
    const before = order.posts && (await this.findOwn(order, restOf(order)));
    if (before) return asAnswer(before);
    if (posts >= mostPosts) return undefined;
    const begun = posts ? order.sent_at : Date.now();
    if (!posts) {
      const first = await this.post(order, 1);
      if (first && (first.success || !first.retry)) return first;
      const comment = first ? first.comment_id : 'create_order_failed_will_retry';
      this.analytics.report('complete_order_failed', { comment });
      const made = await this.findOwn(order, first ? 20_000 : 5000);
      if (made) return asAnswer(made);
    }
    if (isTooLate(begun)) return undefined;
    const answer = await this.post(order, mostPosts);
    // It may be this customer who has the hour, by the first request.
    const inDoubt = !answer || answer.comment_id === 'slot_not_available';
    const made = inDoubt && (await this.findOwn(order, 0));
    return made ? asAnswer(made) : answer;
  }

  private async post(order: InFlightOrder, posts: number): Promise<CreateOrderResponse | undefined> {
    // A customer who has signed out meanwhile must not have it sent for the next one.
    if (!this.isHere(order)) return undefined;
    this.replace(order, { ...order, posts, sent_at: Date.now(), lost: false });
    const takeRecord = this.record.beginUpdate();
    const answer = await this.data.createOrder(order.request).catch(() => undefined);
    const { order_id: made, timestamp } = answer?.orderItem ?? {};
    // The server has returned an earlier order, which the customer knows already: they want another one.
    if (made && order.earlier?.includes(made)) return posts >= mostPosts ? undefined : this.post(order, mostPosts);
    // What has been asked for before may have been made then.
    if (timestamp && posts === 1 && !order.posts) setServerTime(timestamp);
    if (answer?.success && !endingOf(order.request).leavesCustomer) takeRecord(answer.updatedCustomer);
    return answer;
  }

  /** Guests of a table may share an account: an order that is found there may be another guest's. */
  private async findOwn(order: InFlightOrder, pause: number): Promise<Order | undefined> {
    const made = await this.find(order, pause);
    return this.state.user()?.only_dinein ? undefined : made;
  }

  /** The channel may tell of an order whose answer was lost. Where it is silent, the customer's list knows. */
  private async find(order: InFlightOrder, pause: number): Promise<Order | undefined> {
    const candidates = (state: AppState) => candidatesFor(order, state);
    const told = this.state.watch(candidates).pipe(
      concatMap(orders => this.recognise(order, orders)),
      filter(made => !!made),
    );
    const made = pause ? await firstValueFrom(race(told, timer(pause).pipe(map(() => undefined)))) : undefined;
    if (made) return made;
    await Promise.race([this.lists.loadOrders(), delay(5000)]);
    return this.recognise(order, this.state.now(candidates));
  }

  /** The list doesn't say what was ordered. An order that can't be looked into counts: two would be worse. */
  private async recognise({ request }: InFlightOrder, candidates: Order[]): Promise<Order | undefined> {
    for (const order of candidates) {
      const { order_id, store_id } = order;
      const details = this.data.getUserOrderDetails({ order_id, store_id }).catch(() => undefined);
      const { products } = (await Promise.race([details, delay(5000)]))?.data ?? {};
      if (!products || holdsAll(products, request)) return order;
    }
    return undefined;
  }
}

const isSame = (one: InFlightOrder, other: InFlightOrder) => orderFingerprint(one) === orderFingerprint(other);

/** Windows at one store have one cart, but each books for itself. */
const sharesCart = ({ request }: InFlightOrder, { store_id }: { store_id: string }) =>
  !isBooking(request) && request.store_id === store_id;

/** How long the server may still be at work on what another page has sent, whatever the device's clock has been set to. */
const restOf = ({ lost, sent_at }: InFlightOrder) => (lost ? 0 : clamp(sent_at + 25_000 - Date.now(), 5000, 25_000));

const asAnswer = (orderItem: Order): CreateOrderResponse => ({ success: true, orderItem });
