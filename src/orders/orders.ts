import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, ParamMap, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { partition } from 'es-toolkit';
import { filter, map, merge, skip, switchMap, take } from 'rxjs';
import { isLive } from '../checkout/payment/open-orders';
import { canBePaid } from '../checkout/payment/payable';
import { PaymentGatewaysService } from '../checkout/payment/payment-gateways';
import { LocalStorage, SessionStorage } from '../core/data/local-storage';
import type { Order } from '../core/records/order';
import { SetOneSignalMessage } from '../core/store/app';
import { SetFetchOrdersAgainTimestamp } from '../core/store/orders';
import { injectState } from '../core/store/state';
import { CustomerData } from '../customer/lists/customer-data';
import { CustomerLists } from '../customer/lists/customer-lists';
import { injectListLoader } from '../customer/lists/list-loader';
import { ListWaitComponent } from '../customer/lists/list-status';
import { injectCustomersOnly } from '../frame/customers-only';
import { PageComponent } from '../frame/page';
import { ContinueOrderComponent } from '../ordering/delivery-method/continue-order';
import { DineInValidationsService } from '../ordering/dine-in/dine-in-validations';
import { injectClock } from '../ui/dates/clock';
import { injectDialogs } from '../ui/dialogs';
import { EmptyComponent } from '../ui/empty';
import { IconComponent } from '../ui/icon';
import { DrawNearDirective, LazyList, UndrawnDirective } from '../ui/lazy-list';
import { OrderEndComponent } from './order-end';
import { canBeRated, hasEnded, isSame, isAccepted } from './order-facts';
import { OrderItemComponent } from './order-item';
import { injectPaymentChange } from './payment-change';
import { orderDetailsPopup, thanksPopup } from './popups';
import { OrderPrompts } from './prompts';
import { injectReorder } from './reorder';

const findOrder = (address: ParamMap) => (orders: Order[]) =>
  orders.find(order => order.order_id === address.get('order_id') && order.store_id === address.get('store_id'));

/** What the customer has ordered: first what is on its way, then what has been. */
@Component({
  selector: 'app-orders',
  imports: [
    ContinueOrderComponent,
    DrawNearDirective,
    EmptyComponent,
    IconComponent,
    ListWaitComponent,
    OrderEndComponent,
    OrderItemComponent,
    PageComponent,
    TranslatePipe,
    UndrawnDirective,
  ],
  providers: [OrderPrompts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './orders.html',
  styleUrl: './orders.scss',
})
export class OrdersPage {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly lists = inject(CustomerLists);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly device = inject(LocalStorage);
  private readonly window = inject(SessionStorage);
  private readonly visits = inject(DineInValidationsService);
  protected readonly payOtherwise = injectPaymentChange();
  protected readonly orderAgain = injectReorder();
  protected readonly prompts = inject(OrderPrompts);
  protected readonly gateways = inject(PaymentGatewaysService);

  protected readonly now = injectClock();
  protected readonly all = this.state.select(state => state.orders.ordersArray);
  private readonly underWay = this.state.select(state => state.pendingOrders.pendingOrders);
  protected readonly paying = this.state.select(state => !!state.orders.piraeusPendingPaymentOrder);
  private readonly stores = this.state.select(state => state.stores.stores ?? []);
  protected readonly around = computed(() => ({
    group: this.state.group(),
    stores: this.stores(),
    language: this.state.language(),
  }));

  protected readonly list = injectListLoader(
    () => this.lists.loadOrders(),
    () => this.all(),
  );
  /** What is under way is often known before the whole list, and also when that can't be had. */
  protected readonly orders = computed(() => {
    const sent = this.sent();
    // Others at the table order with the same account.
    const isOwn = ({ order_id }: Order) => !sent || sent === 'true' || sent === order_id;
    // A guest with the account of a table only has to know what is still to be paid, or that their order came to nothing.
    const matters = (order: Order, i: number) => canBePaid(order, this.now()) || (!i && sent && !isAccepted(order));
    const known = this.all() ?? this.underWay();
    const shown = this.state.user()?.only_dinein ? known.filter(isOwn).filter(matters) : known;
    return partition(shown, order => isLive(order, this.now())).flat();
  });
  protected readonly cards = new LazyList(this.orders);
  protected readonly ends = ['start', 'end'] as const;
  /** What the guest of a table's own account has ordered: its number, or "true" where that isn't known. */
  protected readonly sent = this.state.select(
    ({ auth }) =>
      auth.user?.only_dinein &&
      (this.window.read('tableAccount')?.order_id ?? this.route.snapshot.queryParamMap.get('createOrder')),
  );
  /** How the order ended that the customer has been waiting for. */
  protected readonly ended = signal<Order | undefined>(undefined);
  private awaited?: Order;

  constructor() {
    const { state } = this;
    const list = state.watch(state => state.orders.ordersArray).pipe(filter(Boolean));
    list.subscribe(orders => this.follow(orders));

    // A list that is there already is kept up to date by the channel.
    const known = !!this.all();
    state
      .watch(state => state.auth.user)
      .pipe(skip(known ? 1 : 0), filter(Boolean))
      .subscribe(() => this.list.load());
    state
      .watch(state => state.orders.fetchOrdersAgainTimestamp)
      .pipe(filter(Boolean))
      .subscribe(() => {
        state.dispatch(new SetFetchOrdersAgainTimestamp(null));
        void this.list.load();
      });
    const pushed = (reason: string) =>
      state.each(SetOneSignalMessage).pipe(filter(message => message?.additionalData?.reason === reason));
    pushed('orderStatusUpdate').subscribe(() => this.list.load());
    merge(
      pushed('reviewNotification'),
      this.route.queryParamMap.pipe(filter(query => query.has('openReviewFirstOrder'))),
    ).subscribe(() => this.rateNewest());
    // The order that has just been made can be had again, too.
    inject(CustomerData).refresh('previous orders');

    injectCustomersOnly('orders.order-item.you-must-be-logged-in-to-see-your-orders');

    list
      .pipe(
        // A guest who has begun another order stays.
        filter(() => !!this.sent() && !this.orders().length && !this.state.now(({ cart }) => cart.products?.length)),
        take(1),
      )
      .subscribe(() => this.endVisit());

    // The address of one order leads straight to its payment.
    this.route.paramMap
      .pipe(
        switchMap(address => list.pipe(take(1), map(findOrder(address)))),
        filter(order => order?.status === 'pendingPayment'),
      )
      .subscribe(order => this.payOtherwise(order!));
  }

  protected showDetails({ order_id, store_id }: Order) {
    void this.dialogs.open(orderDetailsPopup, { order_id, store_id });
  }

  /** The newest order that its store has yet to accept is followed to its end. */
  private follow(orders: Order[]) {
    if (this.state.user()?.only_dinein) return;
    const awaited = this.awaited && orders.find(order => isSame(order, this.awaited!));
    if (!this.awaited) {
      this.awaited = orders.find(({ status }) => status === 'pending');
      if (this.awaited) void this.prompts.afterOrder(this.awaited);
    }
    if (!awaited || !hasEnded(awaited)) return;
    this.ended.set(awaited);
    this.awaited = undefined;
  }

  /** A message has asked for it; a newer order may be under way by now. */
  private async rateNewest() {
    await this.router.navigate([], { relativeTo: this.route, replaceUrl: true });
    if (this.all()) await this.list.load();
    this.state
      .watch(state => state.orders.ordersArray)
      .pipe(filter(Boolean), take(1))
      .subscribe(orders => {
        const storeOf = ({ store_id }: Order) => this.stores().find(store => store.store_id === store_id);
        const order = orders.find(order => canBeRated(order, storeOf(order), Date.now()));
        if (order) void this.prompts.review(order);
      });
  }

  /** With thanks, and with nothing left on the device for the next guest. */
  private async endVisit() {
    await this.dialogs.open(thanksPopup, { lottieOptions: { name: 'success-animation', loop: false } });
    this.device.clear();
    this.visits.endVisit();
  }
}
