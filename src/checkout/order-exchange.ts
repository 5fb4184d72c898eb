import { Injectable, inject } from '@angular/core';
import { delay } from 'es-toolkit';
import { filter, firstValueFrom, map, race, timer } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import { DeviceStore } from '../core/data/device-store';
import { inTurn } from '../core/data/in-turn';
import type { CreateOrderResponse, Order, OrderUnderWay } from '../core/records/order';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../realtime/analytics';
import { CustomerLists } from '../realtime/customer-lists';
import { CustomerRecord } from '../realtime/customer-record';
import { endingOf, isBooking, isSameBooking } from './endings';
import { madeOf } from './order-under-way';

const minute = 60_000;

/** What has become of an order. */
export interface Outcome {
  sent: OrderUnderWay;
  /** None while nobody can tell whether there is an order. */
  answer?: CreateOrderResponse;
  /** Another page had begun it, and ended in the middle. */
  takenOver?: boolean;
}

/**
 * Brings an order to the server and finds out what has become of it. Until then the device remembers it, and one window
 * at a time sends: whoever comes next, or comes back after a reload, goes on with that order instead of making another.
 */
@Injectable({ providedIn: 'root' })
export class OrderExchange {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly device = inject(DeviceStore);
  private readonly analytics = inject(AnalyticsService);
  private readonly record = inject(CustomerRecord);
  private readonly lists = inject(CustomerLists);
  /** The customer was told that this order has failed, which nobody knows for certain. */
  private lost?: OrderUnderWay;

  /** Answers "made" or "failed" when that has happened in another window in the meantime. */
  run(wanted: OrderUnderWay): Promise<Outcome | 'made' | 'failed'> {
    const before = this.device.read('lastOrder')?.made_at;
    return inTurn('order', async () => {
      // Windows share the cart, but each books for itself.
      const last = isBooking(wanted.request) ? null : this.device.read('lastOrder');
      if (last && last.store_id === wanted.request.store_id && last.made_at !== before) return 'made';
      const begun = this.unfinished();
      // Another booking is left to the page that has begun it, or to the next one.
      const other = begun && !isSameBooking(begun.request, wanted.request) ? begun : undefined;
      const left = other ? undefined : begun;
      // What was sent before and isn't remembered any more has come to its end.
      if (!left && wanted.posts) return 'failed';
      const order = left ?? wanted;
      const end = (await this.findLost(order)) ?? {
        sent: order,
        answer: await this.settle(order),
        takenOver: !!left,
      };
      const { store_id } = end.sent.request;
      if (end.answer?.success) this.device.write('lastOrder', { store_id, made_at: Date.now() });
      this.forget();
      if (other) this.device.write('orderUnderWay', without(end.answer?.orderItem, other));
      if (!end.answer) this.lost = { ...order, sent_at: Date.now() };
      return end;
    });
  }

  /** The order that another page of this customer's is sending, or was when it ended. */
  unfinished(): OrderUnderWay | undefined {
    const order = this.device.read('orderUnderWay');
    if (!order) return undefined;
    const customer_id = this.state.user()?.customer_id;
    // By then the customer has found out what has become of it.
    const fresh = Date.now() - order.sent_at < 60 * minute;
    if (fresh && customer_id === order.customer_id) return order;
    // A table's own customer has to sign in again after a reload.
    if (!fresh || customer_id) this.forget();
    return undefined;
  }

  forget() {
    this.lost = undefined;
    this.device.remove('orderUnderWay');
  }

  /** Whoever tries again after a failure may have the order already: then it is that one. */
  private async findLost({ request }: OrderUnderWay): Promise<Outcome | undefined> {
    const { lost } = this;
    if (!lost || !isRecent(lost) || lost.request.store_id !== request.store_id) return undefined;
    if (!isSameBooking(lost.request, request)) return undefined;
    const answer = await this.look(lost);
    return answer && { sent: lost, answer, takenOver: true };
  }

  /** Two requests at most, one after the other, and the very same: so a server can tell that it has it already. */
  private async settle(order: OrderUnderWay): Promise<CreateOrderResponse | undefined> {
    const first = order.posts ? undefined : await this.post(order, 1);
    if (first && (first.success || !first.retry)) return first;
    const comment = first ? first.comment_id : 'create_order_failed_will_retry';
    if (!order.posts) this.analytics.vlAnalyticsMessage('complete_order_failed', { comment });

    // The server may still be at work on what a page has sent that is gone.
    const pause = order.posts ? Math.max(order.sent_at + 25_000 - Date.now(), 5000) : first ? 20_000 : 5000;
    const made = (await this.listen(order, pause)) ?? (await this.look(order));
    // Much later nobody wants it any more, nor does a server know it by its request.
    const worthAnother = !order.posts || (order.posts === 1 && isRecent(order));
    if (made || !worthAnother) return made;
    const answer = await this.post(order, 2);
    // It may be this customer who has the hour, by the first request.
    const inDoubt = !answer || answer.comment_id === 'slot_not_available';
    return (inDoubt && (await this.look(order))) || answer;
  }

  private async post(order: OrderUnderWay, posts: number): Promise<CreateOrderResponse | undefined> {
    // Whoever has signed out meanwhile must not have it sent for the next customer.
    if (this.state.user()?.customer_id !== order.customer_id) return undefined;
    this.device.write('orderUnderWay', { ...order, posts, sent_at: Date.now() });
    const takeRecord = this.record.expect();
    const answer = await this.data.createOrder(order.request).catch(() => undefined);
    if (answer?.success && !endingOf(order.request).leavesCustomer) takeRecord(answer.updatedCustomer);
    return answer;
  }

  /** The channel may tell of an order whose answer was lost. */
  private listen(order: OrderUnderWay, pause: number): Promise<CreateOrderResponse | undefined> {
    const told = this.state.watch(state => madeOf(order, state)).pipe(filter(Boolean));
    return firstValueFrom(race(told.pipe(map(asAnswer)), timer(pause).pipe(map(() => undefined))));
  }

  /** Where the channel is silent, the customer's list knows of it. */
  private async look(order: OrderUnderWay): Promise<CreateOrderResponse | undefined> {
    await Promise.race([this.lists.loadOrders(), delay(5000)]);
    const made = this.state.now(state => madeOf(order, state));
    return made && asAnswer(made);
  }
}

const isRecent = ({ sent_at }: OrderUnderWay) => Date.now() - sent_at < 2 * minute;

/** Of two that look alike, the one that has just been made isn't that which is still awaited. */
const without = (made: Order | undefined, awaited: OrderUnderWay): OrderUnderWay => ({
  ...awaited,
  earlier: awaited.earlier && [...awaited.earlier, ...(made ? [made.order_id] : [])],
});

const asAnswer = (orderItem: Order): CreateOrderResponse => ({ success: true, orderItem });
