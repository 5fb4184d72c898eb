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
import { submissionInfo, isBooking } from './order-or-booking';
import { candidatesFor, containsAll } from './order-under-way';

const minute = 60_000;
/** How often an order is sent at most. */
const maxRequests = 2;

/** Another order of the customer's, of which they have yet to hear. Without a status it has failed. */
export interface EarlierOrder extends Partial<Pick<Order, 'status' | 'grand_total'>> {
  /** What it came of, where that had been given up for lost. */
  request?: OrderRequest;
}

/** The server has made or refused it. Without an answer it isn't known whether there is an order. */
export interface SentOrder {
  end: 'sent';
  order: InFlightOrder;
  response?: CreateOrderResponse;
}

/** What has become of an order that the customer wants. */
export type Outcome =
  | SentOrder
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
  private readonly localStorage = inject(LocalStorage);
  private readonly analytics = inject(AnalyticsService);
  private readonly customerRecord = inject(CustomerRecord);
  private readonly lists = inject(CustomerLists);

  /**
   * By `conclude`, what is made leaves the cart and is on show before the device forgets that it was under way: whatever
   * page ends in between, the next one sees to the rest.
   */
  run(newOrder: InFlightOrder, onResult: (result: SentOrder) => unknown): Promise<Outcome> {
    const madeBefore = this.localStorage.read('lastOrder')?.made_at;
    return withLock('order', async () => {
      const lastOrder = this.localStorage.read('lastOrder');
      // Windows at one store share the cart: what was in it has just been ordered.
      const isJustOrdered = lastOrder && lastOrder.made_at !== madeBefore && sharesCart(newOrder, lastOrder);
      if (isJustOrdered && lastOrder.agreed === orderFingerprint(newOrder)) return { end: 'elsewhere', made: true };
      const stored = this.storedOrders().find(order => isSame(order, newOrder));
      // What was sent before and isn't under way any more has come to its end.
      if (newOrder.posts && (!stored || stored.lost)) return { end: 'elsewhere', made: false };
      if (isJustOrdered)
        return { end: 'held-back', earlier: { status: 'pending', grand_total: lastOrder.grand_total } };
      const earlier = newOrder.posts ? undefined : await this.finishOthers(newOrder);
      if (earlier) return { end: 'held-back', earlier };
      return this.finish(stored ?? newOrder, newOrder.posts, onResult);
    });
  }

  /** The order that another page of this customer's is sending, or was when it ended. */
  unfinishedOrder(): InFlightOrder | undefined {
    return this.storedOrders().find(({ lost }) => !lost);
  }

  /** The customer knows of this order and wants another one: it is the answer to no later press. */
  acknowledge(known: Order) {
    const isKnown = (order: InFlightOrder) =>
      this.state.now(state => candidatesFor(order, state)).some(({ order_id }) => order_id === known.order_id);
    this.storeOrders(this.storedOrders().filter(order => !order.lost || !isKnown(order)));
  }

  forget() {
    this.localStorage.remove('orderUnderWay', 'lastOrder');
  }

  /** Those whose end this customer doesn't know; after an hour they have found out. */
  private storedOrders(): InFlightOrder[] {
    const customer_id = this.state.user()?.customer_id;
    const all = this.localStorage.read('orderUnderWay') ?? [];
    // A table's own customer signs in anew in each window.
    const kept = all.filter(
      order => Date.now() - order.sent_at < 60 * minute && (!customer_id || customer_id === order.customer_id),
    );
    if (kept.length < all.length) this.storeOrders(kept);
    return customer_id ? kept : [];
  }

  private storeOrders(orders: InFlightOrder[]) {
    if (orders.length) this.localStorage.write('orderUnderWay', orders);
    else this.localStorage.remove('orderUnderWay');
  }

  /** What was known of an order gives way to what is known now; nothing of a customer who has signed out stays. */
  private replace(order: InFlightOrder, ...now: InFlightOrder[]) {
    if (this.isCurrentCustomer(order))
      this.storeOrders([...this.storedOrders().filter(stored => !isSame(stored, order)), ...now]);
  }

  private isCurrentCustomer({ customer_id }: InFlightOrder) {
    return this.state.user()?.customer_id === customer_id;
  }

  /**
   * A customer who orders something else may have an order already: they were told that it had failed, or have closed
   * its page. What they have changed their mind about is looked for, but not sent again. A booking that another window
   * is sending is a matter of its own.
   */
  private async finishOthers(newOrder: InFlightOrder): Promise<EarlierOrder | undefined> {
    const others = this.storedOrders().filter(
      order => !isSame(order, newOrder) && (order.lost || !isBooking(order.request)),
    );
    for (const order of others) {
      const { grand_total } = order;
      if (!order.lost && !sharesCart(newOrder, order.request)) {
        const { response } = await this.finish(order, order.posts);
        return { grand_total, status: response?.success ? (response.orderItem?.status ?? 'pending') : undefined };
      }
      const made = await this.findOrder(order, remainingTime(order));
      // It may still turn up, as when the list can't be had.
      this.replace(order, ...(made ? [] : [{ ...order, lost: true }]));
      if (made) return { ...made, request: order.request };
    }
    return undefined;
  }

  /** The device remembers what nobody knows the end of, and tells other windows of what has been made. */
  private async finish(
    sentOrder: InFlightOrder,
    posts: number,
    onResult?: (outcome: SentOrder) => unknown,
  ): Promise<SentOrder> {
    const response = sentOrder.made ?? (await this.sendOnce(sentOrder, posts));
    const outcome: SentOrder = { end: 'sent', order: sentOrder, response };
    if (response?.success && !sentOrder.made && this.isCurrentCustomer(sentOrder)) {
      const { grand_total, request } = sentOrder;
      const agreed = orderFingerprint(sentOrder);
      const { orderItem } = response;
      this.replace(sentOrder, { ...sentOrder, posts: maxRequests, lost: false, made: { success: true, orderItem } });
      this.localStorage.write('lastOrder', { store_id: request.store_id, made_at: Date.now(), agreed, grand_total });
    }
    await onResult?.(outcome);
    if (!this.isCurrentCustomer(sentOrder)) return outcome;
    this.replace(
      sentOrder,
      ...(response ? [] : [{ ...sentOrder, posts: maxRequests, sent_at: Date.now(), lost: true }]),
    );
    const orderId = response?.orderItem?.order_id;
    // Another one that looks alike must not be taken for this one later.
    if (orderId)
      this.storeOrders(
        this.storedOrders().map(order => ({ ...order, earlier: order.earlier?.concat(orderId) ?? null })),
      );
    return outcome;
  }

  /**
   * Looks for what was sent before. Then, with those that this press has led to already, come two requests at most, one
   * after the other, and the very same: so a server can tell that it has it already.
   */
  private async sendOnce(order: InFlightOrder, posts: number): Promise<CreateOrderResponse | undefined> {
    const existing = order.posts && (await this.findOwn(order, remainingTime(order)));
    if (existing) return asResponse(existing);
    if (posts >= maxRequests) return undefined;
    const startedAt = posts ? order.sent_at : Date.now();
    if (!posts) {
      const firstResponse = await this.sendRequest(order, 1);
      if (firstResponse && (firstResponse.success || !firstResponse.retry)) return firstResponse;
      const comment = firstResponse ? firstResponse.comment_id : 'create_order_failed_will_retry';
      this.analytics.report('complete_order_failed', { comment });
      const made = await this.findOwn(order, firstResponse ? 20_000 : 5000);
      if (made) return asResponse(made);
    }
    if (isTooLate(startedAt)) return undefined;
    const response = await this.sendRequest(order, maxRequests);
    // It may be this customer who has the hour, by the first request.
    const inDoubt = !response || response.comment_id === 'slot_not_available';
    const made = inDoubt && (await this.findOwn(order, 0));
    return made ? asResponse(made) : response;
  }

  private async sendRequest(order: InFlightOrder, posts: number): Promise<CreateOrderResponse | undefined> {
    // A customer who has signed out meanwhile must not have it sent for the next one.
    if (!this.isCurrentCustomer(order)) return undefined;
    this.replace(order, { ...order, posts, sent_at: Date.now(), lost: false });
    const takeRecord = this.customerRecord.beginUpdate();
    const response = await this.data.createOrder(order.request).catch(() => undefined);
    const { order_id: orderId, timestamp } = response?.orderItem ?? {};
    // The server has returned an earlier order, which the customer knows already: they want another one.
    if (orderId && order.earlier?.includes(orderId))
      return posts >= maxRequests ? undefined : this.sendRequest(order, maxRequests);
    // What has been asked for before may have been made then.
    if (timestamp && posts === 1 && !order.posts) setServerTime(timestamp);
    if (response?.success && !submissionInfo(order.request).keepsCustomer) takeRecord(response.updatedCustomer);
    return response;
  }

  /** Guests of a table may share an account: an order that is found there may be another guest's. */
  private async findOwn(order: InFlightOrder, timeout: number): Promise<Order | undefined> {
    const made = await this.findOrder(order, timeout);
    return this.state.user()?.only_dinein ? undefined : made;
  }

  /** The channel may tell of an order whose answer was lost. Where it is silent, the customer's list knows. */
  private async findOrder(order: InFlightOrder, timeout: number): Promise<Order | undefined> {
    const candidates = (state: AppState) => candidatesFor(order, state);
    const reported = this.state.watch(candidates).pipe(
      concatMap(orders => this.findMatch(order, orders)),
      filter(made => !!made),
    );
    const made = timeout ? await firstValueFrom(race(reported, timer(timeout).pipe(map(() => undefined)))) : undefined;
    if (made) return made;
    await Promise.race([this.lists.loadOrders(), delay(5000)]);
    return this.findMatch(order, this.state.now(candidates));
  }

  /** The list doesn't say what was ordered. An order that can't be looked into counts: two would be worse. */
  private async findMatch({ request }: InFlightOrder, candidates: Order[]): Promise<Order | undefined> {
    for (const order of candidates) {
      const { order_id, store_id } = order;
      const details = this.data.getUserOrderDetails({ order_id, store_id }).catch(() => undefined);
      const { products } = (await Promise.race([details, delay(5000)]))?.data ?? {};
      if (!products || containsAll(products, request)) return order;
    }
    return undefined;
  }
}

const isSame = (one: InFlightOrder, other: InFlightOrder) => orderFingerprint(one) === orderFingerprint(other);

/** Windows at one store have one cart, but each books for itself. */
const sharesCart = ({ request }: InFlightOrder, { store_id }: { store_id: string }) =>
  !isBooking(request) && request.store_id === store_id;

/** How long the server may still be at work on what another page has sent, whatever the device's clock has been set to. */
const remainingTime = ({ lost, sent_at }: InFlightOrder) =>
  lost ? 0 : clamp(sent_at + 25_000 - Date.now(), 5000, 25_000);

const asResponse = (orderItem: Order): CreateOrderResponse => ({ success: true, orderItem });
