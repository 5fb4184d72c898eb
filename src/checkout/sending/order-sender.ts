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
import { candidatesFor, createdOrder, containsAll } from './in-flight-order';
import { orderFingerprint } from './order-fingerprint';
import { submissionInfo, isBooking } from './order-or-booking';

const minute = 60_000;
const maxRequests = 2;

/**
 * Order that the customer has to know about before sending another one. `status` is missing if the order has failed.
 */
export interface EarlierOrder extends Partial<Pick<Order, 'status' | 'grand_total'>> {
  /** Only set if the order had no response at first, but was found later. */
  request?: OrderRequest;
}

export interface SentOrder {
  type: 'sent';
  order: InFlightOrder;
  /** `undefined` if no response arrived. The order may have been made or not. */
  response?: CreateOrderResponse;
}

export type Outcome =
  | SentOrder
  /** The order was not sent, because the customer has to know about `earlierOrder` first. */
  | { type: 'held-back'; earlierOrder: EarlierOrder }
  /**
   * Another window has finished the order and shown the result. `isMade` is false if this window doesn't know the
   * result.
   */
  | { type: 'finished-elsewhere'; isMade: boolean };

/**
 * Sends an order and finds out whether it was made. Until then, keeps the order in localStorage. A lock ensures that
 * only one window sends at a time. If the customer sends an order with the same `orderFingerprint()` again, continues
 * the stored order instead of making a second one. Before it sends a different order, finds out whether the stored one
 * was made.
 */
@Injectable({ providedIn: 'root' })
export class OrderSender {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly localStorage = inject(LocalStorage);
  private readonly analytics = inject(AnalyticsService);
  private readonly customerRecord = inject(CustomerRecord);
  private readonly customerLists = inject(CustomerLists);

  /**
   * Sends the order, unless another window has already sent it. Then calls `onSent`, which empties the cart and shows
   * the order. Finally removes the order from localStorage. If the app is closed earlier, it finishes the order after
   * its next start.
   */
  run(order: InFlightOrder, onSent: (result: SentOrder) => unknown): Promise<Outcome> {
    const lastMadeAt = this.localStorage.read('lastOrder')?.made_at;
    return withLock('order', async () => {
      const lastOrder = this.localStorage.read('lastOrder');
      // True if another window has ordered the shared cart while this one waited for the lock.
      const isJustOrdered = lastOrder && lastOrder.made_at !== lastMadeAt && sharesCart(order, lastOrder);
      if (isJustOrdered && lastOrder.agreed === orderFingerprint(order))
        return { type: 'finished-elsewhere', isMade: true };
      const storedOrder = this.storedOrders().find(stored => hasSameFingerprint(stored, order));
      // An order with `posts` was sent before. If it is no longer stored, another window has received the response. If
      // it is marked as `lost`, another window has told the customer that the order failed.
      if (order.posts && (!storedOrder || storedOrder.lost)) return { type: 'finished-elsewhere', isMade: false };
      if (isJustOrdered)
        return { type: 'held-back', earlierOrder: { status: 'pending', grand_total: lastOrder.grand_total } };
      const earlierOrder = order.posts ? undefined : await this.finishEarlierOrder(order);
      if (earlierOrder) return { type: 'held-back', earlierOrder };
      return this.finish(storedOrder ?? order, order.posts, onSent);
    });
  }

  /** Returns an order that another window is sending, or that was being sent when the app was closed. */
  unfinishedOrder(): InFlightOrder | undefined {
    return this.storedOrders().find(({ lost }) => !lost);
  }

  /**
   * Records that the customer knows about an order and still wants to send another one. Otherwise, `knownOrder` could
   * be mistaken for the new order.
   */
  acknowledge(knownOrder: Order) {
    const isKnown = (order: InFlightOrder) =>
      this.state.now(state => candidatesFor(order, state)).some(({ order_id }) => order_id === knownOrder.order_id);
    this.storeOrders(this.storedOrders().filter(order => !order.lost || !isKnown(order)));
  }

  forget() {
    this.localStorage.remove('orderUnderWay', 'lastOrder');
  }

  /** Returns the customer's orders whose result is unknown. Removes orders after an hour. */
  private storedOrders(): InFlightOrder[] {
    const customer_id = this.state.user()?.customer_id;
    const allOrders = this.localStorage.read('orderUnderWay') ?? [];
    // While nobody is signed in, keeps the orders of all customers. Guests at a table have to sign in again in each new
    // window, and would otherwise lose their order.
    const remainingOrders = allOrders.filter(
      order => Date.now() - order.sent_at < 60 * minute && (!customer_id || customer_id === order.customer_id),
    );
    if (remainingOrders.length < allOrders.length) this.storeOrders(remainingOrders);
    return customer_id ? remainingOrders : [];
  }

  private storeOrders(orders: InFlightOrder[]) {
    if (orders.length) this.localStorage.write('orderUnderWay', orders);
    else this.localStorage.remove('orderUnderWay');
  }

  /** Replaces a stored order, unless its customer has signed out. */
  private replace(order: InFlightOrder, ...replacements: InFlightOrder[]) {
    if (this.isCurrentCustomer(order))
      this.storeOrders([...this.storedOrders().filter(stored => !hasSameFingerprint(stored, order)), ...replacements]);
  }

  private isCurrentCustomer({ customer_id }: InFlightOrder) {
    return this.state.user()?.customer_id === customer_id;
  }

  /**
   * Finds out whether earlier orders without a response were made, before `newOrder` is sent. Returns the first one
   * that the customer has to know about.
   */
  private async finishEarlierOrder(newOrder: InFlightOrder): Promise<EarlierOrder | undefined> {
    // Ignores bookings that another window may still be sending.
    const otherOrders = this.storedOrders().filter(
      order => !hasSameFingerprint(order, newOrder) && (order.lost || !isBooking(order.request)),
    );
    for (const order of otherOrders) {
      const { grand_total } = order;
      if (!order.lost && !sharesCart(newOrder, order.request)) {
        const { response } = await this.finish(order, order.posts);
        return { grand_total, status: response?.success ? createdOrder(response.orderItem, order).status : undefined };
      }
      // Looks for the order, but doesn't send it again: the customer has changed the cart since, or already knows that
      // the order failed.
      const foundOrder = await this.findOrder(order, remainingTime(order));
      // An order that was not found stays stored, because it may still appear in the customer's list of orders.
      this.replace(order, ...(foundOrder ? [] : [{ ...order, lost: true }]));
      if (foundOrder) return { ...foundOrder, request: order.request };
    }
    return undefined;
  }

  /**
   * Sends the order, unless its response is already stored. Without a response, keeps the order in localStorage, so
   * that the app can find out later whether the server has created it. After a success, writes `lastOrder` to
   * localStorage, which informs other windows.
   */
  private async finish(
    order: InFlightOrder,
    earlierRequestCount: number,
    onSent?: (outcome: SentOrder) => unknown,
  ): Promise<SentOrder> {
    const response = order.made ?? (await this.sendWithRetry(order, earlierRequestCount));
    const outcome: SentOrder = { type: 'sent', order, response };
    if (response?.success && !order.made && this.isCurrentCustomer(order)) {
      const { grand_total, request } = order;
      const agreed = orderFingerprint(order);
      const { orderItem } = response;
      this.replace(order, { ...order, posts: maxRequests, lost: false, made: { success: true, orderItem } });
      this.localStorage.write('lastOrder', { store_id: request.store_id, made_at: Date.now(), agreed, grand_total });
    }
    await onSent?.(outcome);
    if (!this.isCurrentCustomer(order)) return outcome;
    this.replace(order, ...(response ? [] : [{ ...order, posts: maxRequests, sent_at: Date.now(), lost: true }]));
    const orderId = response?.orderItem?.order_id;
    // The other stored orders have no result yet. Adds this order to their known ids (`earlier`), so that a later
    // search for one of them doesn't find this order.
    if (orderId)
      this.storeOrders(
        this.storedOrders().map(stored => ({ ...stored, earlier: stored.earlier?.concat(orderId) ?? null })),
      );
    return outcome;
  }

  /**
   * Sends the order, and repeats the request after a failure. Before a repetition, looks for the order, because the
   * earlier request may have created it. The requests are identical, so that the server can recognise a repetition.
   */
  private async sendWithRetry(
    order: InFlightOrder,
    earlierRequestCount: number,
  ): Promise<CreateOrderResponse | undefined> {
    const existingOrder = order.posts && (await this.findOwnOrder(order, remainingTime(order)));
    if (existingOrder) return asResponse(existingOrder);
    if (earlierRequestCount >= maxRequests) return undefined;
    const startedAt = earlierRequestCount ? order.sent_at : Date.now();
    if (!earlierRequestCount) {
      const firstResponse = await this.sendRequest(order, 1);
      if (firstResponse && (firstResponse.success || !firstResponse.retry)) return firstResponse;
      const comment = firstResponse ? firstResponse.comment_id : 'create_order_failed_will_retry';
      this.analytics.report('complete_order_failed', { comment });
      const foundOrder = await this.findOwnOrder(order, firstResponse ? 20_000 : 5000);
      if (foundOrder) return asResponse(foundOrder);
    }
    if (isTooLate(startedAt)) return undefined;
    const response = await this.sendRequest(order, maxRequests);
    // If the time slot is taken, the first request may have booked it for this customer.
    const isUncertain = !response || response.comment_id === 'slot_not_available';
    const foundOrder = isUncertain && (await this.findOwnOrder(order, 0));
    return foundOrder ? asResponse(foundOrder) : response;
  }

  private async sendRequest(order: InFlightOrder, requestCount: number): Promise<CreateOrderResponse | undefined> {
    // After the customer has signed out, the request would make the order for the next customer.
    if (!this.isCurrentCustomer(order)) return undefined;
    const sent_at = Date.now();
    this.replace(order, { ...order, posts: requestCount, sent_at, lost: false });
    const updateRecord = this.customerRecord.beginUpdate();
    const response = await this.data.createOrder(order.request).catch(() => undefined);
    const { order_id: orderId, timestamp } = response?.orderItem ?? {};
    // The server has mistaken the new order for a repetition, and returned an earlier order that the customer knows.
    // Sends the request again, because the customer wants another order.
    if (orderId && order.earlier?.includes(orderId))
      return requestCount >= maxRequests ? undefined : this.sendRequest(order, maxRequests);
    // The timestamp is old if the request was repeated, or if the phone has slept before the response arrived.
    if (timestamp && requestCount === 1 && !order.posts && !isTooLate(sent_at)) setServerTime(timestamp);
    if (response?.success && !submissionInfo(order.request).keepsCustomerData) updateRecord(response.updatedCustomer);
    return response;
  }

  /**
   * Looks for the order as `findOrder()` does. Returns `undefined` for guests who share an account at a table, because
   * the order found may belong to another guest.
   */
  private async findOwnOrder(order: InFlightOrder, timeout: number): Promise<Order | undefined> {
    const foundOrder = await this.findOrder(order, timeout);
    return this.state.user()?.only_dinein ? undefined : foundOrder;
  }

  /**
   * Waits up to `timeout` ms for the WebSocket to report the order, then looks for it in the customer's list of orders.
   */
  private async findOrder(order: InFlightOrder, timeout: number): Promise<Order | undefined> {
    const candidates = (state: AppState) => candidatesFor(order, state);
    const reportedOrder = this.state.watch(candidates).pipe(
      concatMap(orders => this.findMatch(order, orders)),
      filter(order => !!order),
    );
    const foundOrder = timeout
      ? await firstValueFrom(race(reportedOrder, timer(timeout).pipe(map(() => undefined))))
      : undefined;
    if (foundOrder) return foundOrder;
    await Promise.race([this.customerLists.loadOrders(), delay(5000)]);
    return this.findMatch(order, this.state.now(candidates));
  }

  /**
   * Returns the first candidate that contains the requested products. Loads the products of each candidate, because the
   * list of orders lacks them. If loading fails or the products have no ids, returns the candidate anyway, because
   * ordering twice would be worse.
   */
  private async findMatch({ request }: InFlightOrder, candidates: Order[]): Promise<Order | undefined> {
    for (const order of candidates) {
      const { order_id, store_id } = order;
      const details = this.data.getUserOrderDetails({ order_id, store_id }).catch(() => undefined);
      const { products } = (await Promise.race([details, delay(5000)]))?.data ?? {};
      if (!products?.every(({ product_id }) => product_id) || containsAll(products, request)) return order;
    }
    return undefined;
  }
}

const hasSameFingerprint = (one: InFlightOrder, other: InFlightOrder) =>
  orderFingerprint(one) === orderFingerprint(other);

/**
 * Returns whether two orders come from the same cart. Windows at the same store share one cart, except for bookings.
 */
const sharesCart = ({ request }: InFlightOrder, { store_id }: { store_id: string }) =>
  !isBooking(request) && request.store_id === store_id;

/**
 * Returns how many milliseconds to wait for the result of a request that another window or a closed page has sent.
 * `clamp` limits the time, because the device's clock may have been changed.
 */
const remainingTime = ({ lost, sent_at }: InFlightOrder) =>
  lost ? 0 : clamp(sent_at + 25_000 - Date.now(), 5000, 25_000);

const asResponse = (orderItem: Order): CreateOrderResponse => ({ success: true, orderItem });
