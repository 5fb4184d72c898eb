import { formatDate } from '@angular/common';
import { ChangeDetectionStrategy, Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { omit } from 'es-toolkit';
import { DataStorageService } from '../core/data/data-storage';
import type { Order } from '../core/records/order';
import { AddUpdateOrdersFromSocket, UpdatePendingOrders } from '../core/store/orders';
import { isSameOrder } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { CustomerLists } from '../customer/lists/customer-lists';
import { injectDialogs } from '../ui/dialogs';
import { EmptyComponent } from '../ui/empty';
import { LoaderComponent } from '../ui/loader';
import { PopupShellComponent } from '../ui/popup-shell';
import { OrderDetailsComponent } from './order-details';
import { shortId } from './order-facts';
import { orderTimelinePopup } from './popups';
import { injectReorder } from './reorder';

/** Popup with all details of an order. Shows the data from the list until the details have loaded. */
@Component({
  selector: 'app-order-item-details',
  imports: [EmptyComponent, IonButton, LoaderComponent, OrderDetailsComponent, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="title()">
      @if (failed()) {
        <app-empty
          icon="assets/icons/wifi.svg"
          text="errorMessages.problem_reaching_server"
          button="refresh"
          (pressed)="load()"
        />
      } @else if (order(); as order) {
        <app-order-details [order]="order" (timelinePressed)="showTimeline(order)" />
      } @else {
        <app-loader />
      }
      @if (store()) {
        <ion-button slot="footer" fill="outline" [disabled]="!order()" (click)="orderAgain(order()!)">
          {{ 'orders.order-item.order-again' | translate }}
        </ion-button>
      }
    </app-popup-shell>
  `,
})
export class OrderItemDetailsComponent implements OnInit {
  readonly order_id = input.required<string>();
  readonly store_id = input.required<string>();

  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly data = inject(DataStorageService);
  private readonly customerLists = inject(CustomerLists);
  private readonly orders = this.state.select(state => state.orders.ordersArray);
  private readonly stores = this.state.select(state => state.stores.stores);
  private readonly fetchedOrder = signal<Order | undefined>(undefined);
  protected readonly failed = signal(false);
  protected readonly orderAgain = injectReorder();

  private readonly key = computed(() => ({ order_id: this.order_id(), store_id: this.store_id() }));
  private readonly listedOrder = computed(() => this.orders()?.find(order => isSameOrder(order, this.key())));
  protected readonly order = computed(() => {
    const [fetchedOrder, listedOrder] = [this.fetchedOrder(), this.listedOrder()];
    return listedOrder ? { ...fetchedOrder, ...listedOrder, products: fetchedOrder?.products } : fetchedOrder;
  });
  protected readonly store = computed(() => this.stores()?.find(({ store_id }) => store_id === this.store_id()));
  private readonly shortId = computed(() => {
    const order = this.order();
    return order && shortId(order, this.store());
  });
  protected readonly title = computed(() => {
    const shortIdText = this.shortId() ? ` (#${this.shortId()})` : '';
    const time = this.order()?.timestamp;
    return `#${this.order_id()}${shortIdText} ${time ? formatDate(time, 'dd/MM/yyyy HH:mm', 'en') : ''}`;
  });

  ngOnInit() {
    void this.load();
  }

  protected async load() {
    this.failed.set(false);
    const listedOrder = this.listedOrder();
    const response = await this.data.getUserOrderDetails(this.key()).catch(() => null);
    if (!response?.success) {
      this.failed.set(true);
      if (response) void this.dialogs.toast(this.dialogs.serverMessage(response));
      return;
    }
    this.fetchedOrder.set(response.data);
    // Updates the list, which is outdated if an event was lost. If the listed order has changed during the request, the
    // response may be older than the list.
    if (!listedOrder || listedOrder !== this.listedOrder()) return;
    const order = { ...listedOrder, ...omit(response.data, ['products']) };
    this.customerLists.applyChange('orders', new AddUpdateOrdersFromSocket(order), new UpdatePendingOrders(order));
  }

  protected showTimeline(order: Order) {
    void this.dialogs.open(orderTimelinePopup, { order, shortId: this.shortId() });
  }
}
