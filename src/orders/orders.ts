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
import { isSameOrder } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { CustomerData } from '../customer/lists/customer-data';
import { CustomerLists } from '../customer/lists/customer-lists';
import { injectListLoader } from '../customer/lists/list-loader';
import { ListStatusComponent } from '../customer/lists/list-status';
import { injectCustomersOnly } from '../frame/customers-only';
import { PageComponent } from '../frame/page';
import { ContinueOrderComponent } from '../ordering/delivery-method/continue-order';
import { DineInValidationsService } from '../ordering/dine-in/dine-in-validations';
import { injectClock } from '../ui/dates/clock';
import { injectDialogs } from '../ui/dialogs';
import { EmptyComponent } from '../ui/empty';
import { IconComponent } from '../ui/icon';
import { LazyRendererDirective, LazyList, LazyPlaceholderDirective } from '../ui/lazy-list';
import { OrderEndComponent } from './order-end';
import { canBeRated, hasEnded, hasReachedStore } from './order-facts';
import { OrderItemComponent } from './order-item';
import { OrderPrompts } from './order-prompts';
import { injectPaymentChange } from './payment-change';
import { orderDetailsPopup, thanksPopup } from './popups';
import { injectReorder } from './reorder';

/** Returns the order of the URL. Compares the ids as text, because servers may send `order_id` as a number. */
const findOrder = (params: ParamMap) => (orders: Order[]) =>
  orders.find(order => String(order.order_id) === params.get('order_id') && order.store_id === params.get('store_id'));

/** Page with the customer's orders: first those in progress, then the past ones. */
@Component({
  selector: 'app-orders',
  imports: [
    ContinueOrderComponent,
    LazyRendererDirective,
    EmptyComponent,
    IconComponent,
    ListStatusComponent,
    OrderEndComponent,
    OrderItemComponent,
    PageComponent,
    TranslatePipe,
    LazyPlaceholderDirective,
  ],
  providers: [OrderPrompts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './orders.html',
  styleUrl: './orders.scss',
})
export class OrdersPage {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly customerLists = inject(CustomerLists);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly localStorage = inject(LocalStorage);
  private readonly sessionStorage = inject(SessionStorage);
  private readonly dineInValidations = inject(DineInValidationsService);
  protected readonly changePayment = injectPaymentChange();
  protected readonly orderAgain = injectReorder();
  protected readonly prompts = inject(OrderPrompts);
  protected readonly gateways = inject(PaymentGatewaysService);

  protected readonly now = injectClock();
  protected readonly allOrders = this.state.select(state => state.orders.ordersArray);
  private readonly pendingOrders = this.state.select(state => state.pendingOrders.pendingOrders);
  protected readonly isCardPaymentPending = this.state.select(state => !!state.orders.piraeusPendingPaymentOrder);
  private readonly stores = this.state.select(state => state.stores.stores ?? []);
  protected readonly context = computed(() => ({
    group: this.state.group(),
    stores: this.stores(),
    language: this.state.language(),
  }));

  protected readonly list = injectListLoader(
    () => this.customerLists.loadOrders(),
    () => this.allOrders(),
  );
  /** Displayed orders. `pendingOrders` are used until the whole list has loaded, or if it fails to load. */
  protected readonly orders = computed(() => {
    const tableOrderId = this.tableOrderId();
    // Excludes the orders of other guests at the table, who use the same account.
    const isOwnOrder = ({ order_id }: Order) => !tableOrderId || tableOrderId === 'true' || tableOrderId === order_id;
    // Guests at a table see only orders that can still be paid, and their latest order until the store has received it.
    const isRelevant = (order: Order, i: number) =>
      canBePaid(order, this.now()) || (!i && tableOrderId && !hasReachedStore(order));
    const loadedOrders = this.allOrders() ?? this.pendingOrders();
    const shownOrders = this.state.user()?.only_dinein
      ? loadedOrders.filter(isOwnOrder).filter(isRelevant)
      : loadedOrders;
    return partition(shownOrders, order => isLive(order, this.now())).flat();
  });
  protected readonly lazyOrders = new LazyList(this.orders);
  protected readonly listParts = ['start', 'end'] as const;
  /** `order_id` of the order that this guest has made with the shared account, or "true" if the id is unknown. */
  protected readonly tableOrderId = this.state.select(
    ({ auth }) =>
      auth.user?.only_dinein &&
      (this.sessionStorage.read('tableAccount')?.order_id ?? this.route.snapshot.queryParamMap.get('createOrder')),
  );
  /** `awaitedOrder` once it is complete or canceled. While this is set, an animation covers the page. */
  protected readonly endedOrder = signal<Order | undefined>(undefined);
  /** Order in progress. When it is complete or canceled, the page shows an animation. */
  private awaitedOrder?: Order;

  constructor() {
    const { state } = this;
    const orderLists = state.watch(state => state.orders.ordersArray).pipe(filter(Boolean));
    orderLists.subscribe(orders => this.trackAwaitedOrder(orders));

    // Doesn't load the list again if it has loaded before, because the WebSocket keeps it up to date.
    const isListLoaded = !!this.allOrders();
    state
      .watch(state => state.auth.user)
      .pipe(skip(isListLoaded ? 1 : 0), filter(Boolean))
      .subscribe(() => this.list.load());
    state
      .watch(state => state.orders.fetchOrdersAgainTimestamp)
      .pipe(filter(Boolean))
      .subscribe(() => {
        state.dispatch(new SetFetchOrdersAgainTimestamp(null));
        void this.list.load();
      });
    const pushMessages = (reason: string) =>
      state.each(SetOneSignalMessage).pipe(filter(message => message?.additionalData?.reason === reason));
    pushMessages('orderStatusUpdate').subscribe(() => this.list.load());
    merge(
      pushMessages('reviewNotification'),
      this.route.queryParamMap.pipe(filter(query => query.has('openReviewFirstOrder'))),
    ).subscribe(() => this.rateNewest());
    // Makes a new order appear among the previous orders in the catalog.
    inject(CustomerData).refresh('previous orders');

    injectCustomersOnly('orders.order-item.you-must-be-logged-in-to-see-your-orders');

    orderLists
      .pipe(
        // Does not end the visit of a guest who has started another order.
        filter(
          () => !!this.tableOrderId() && !this.orders().length && !this.state.now(({ cart }) => cart.products?.length),
        ),
        take(1),
      )
      .subscribe(() => this.endVisit());

    // The URL of an unpaid order opens its payment.
    this.route.paramMap
      .pipe(
        switchMap(params => orderLists.pipe(take(1), map(findOrder(params)))),
        filter(order => order?.status === 'pendingPayment'),
      )
      .subscribe(order => this.changePayment(order!));
  }

  protected showDetails({ order_id, store_id }: Order) {
    void this.dialogs.open(orderDetailsPopup, { order_id, store_id });
  }

  /** Keeps the newest pending order in `awaitedOrder`, and shows an animation when it is complete or canceled. */
  private trackAwaitedOrder(orders: Order[]) {
    if (this.state.user()?.only_dinein) return;
    const currentVersion = this.awaitedOrder && orders.find(order => isSameOrder(order, this.awaitedOrder!));
    if (!this.awaitedOrder) {
      this.awaitedOrder = orders.find(({ status }) => status === 'pending');
      if (this.awaitedOrder) void this.prompts.afterOrder(this.awaitedOrder);
    }
    if (!currentVersion || !hasEnded(currentVersion)) return;
    this.endedOrder.set(currentVersion);
    this.awaitedOrder = undefined;
  }

  /** Opens the review of the newest order that can be rated. */
  private async rateNewest() {
    await this.router.navigate([], { relativeTo: this.route, replaceUrl: true });
    if (this.allOrders()) await this.list.load();
    this.state
      .watch(state => state.orders.ordersArray)
      .pipe(filter(Boolean), take(1))
      .subscribe(orders => {
        const storeOf = ({ store_id }: Order) => this.stores().find(store => store.store_id === store_id);
        const order = orders.find(order => canBeRated(order, storeOf(order), Date.now()));
        if (order) void this.prompts.review(order);
      });
  }

  /** Thanks the guest, and removes all data from the device for the next guest. */
  private async endVisit() {
    await this.dialogs.open(thanksPopup, { lottieOptions: { name: 'success-animation', loop: false } });
    this.localStorage.clear();
    this.dineInValidations.endVisit();
  }
}
