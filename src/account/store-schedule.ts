import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { isEqual } from 'es-toolkit';
import { filter } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import type { StoreOnlineRequest } from '../core/data/requests';
import type { OrderType } from '../core/records/delivery';
import type { Store } from '../core/records/store';
import { SetCheckStoreInfo } from '../core/store/app';
import { injectState } from '../core/store/state';
import { PageOrPopupComponent } from '../frame/page-or-popup';
import { storeLatLng } from '../ordering/address/areas';
import { StorePlaceComponent } from '../ordering/address/store-place';
import { activeMessages } from '../ordering/info-messages/info-messages';
import { injectMessageAlerts } from '../ordering/info-messages/message-alerts';
import { hoursFor } from '../ordering/stores/store-hours';
import { hoursNote } from '../ordering/stores/store-online-check';
import { injectClock } from '../ui/dates/clock';
import { WeekHoursComponent } from '../ui/dates/week-hours';
import { IconComponent } from '../ui/icon';
import { LoaderComponent } from '../ui/loader';
import { screenResource } from '../ui/screen-resource';
import { SegmentComponent } from '../ui/segment';
import { SpinnerLabelDirective } from '../ui/spinner-label';
import { injectGroupText } from '../ui/texts/group-text';
import { MarkupPipe } from '../ui/texts/markup';
import { storeAddress, telephonesOf } from '../ui/texts/store-name';
import { StoreChoiceComponent } from './store-choice';

interface OrderTypeOption {
  value: OrderType;
  /** Label if the store offers several order types; the same in all languages. */
  label: string;
  /** Translation key of the heading if the store offers only this order type. */
  headingKey: string;
  isOffered: (store: Store) => boolean;
}

const orderTypeOptions: OrderTypeOption[] = [
  {
    value: 'delivery',
    label: 'Delivery',
    headingKey: 'store-schedule.delivery',
    isOffered: store => !store.disableOrderDelivery,
  },
  {
    value: 'takeaway',
    label: 'Take Away',
    headingKey: 'store-schedule.take-away',
    isOffered: store => !store.disableOrderPickup,
  },
  { value: 'dinein', label: 'Dine In', headingKey: 'store-schedule.dinein', isOffered: store => !!store.dinein },
];

/** Opening hours, messages and contact details of the stores. */
@Component({
  selector: 'app-store-schedule',
  imports: [
    IconComponent,
    LoaderComponent,
    MarkupPipe,
    PageOrPopupComponent,
    SegmentComponent,
    SpinnerLabelDirective,
    StoreChoiceComponent,
    StorePlaceComponent,
    TranslatePipe,
    WeekHoursComponent,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './store-schedule.html',
  styleUrl: './store-schedule.scss',
})
export class StoreSchedulePage {
  /** Store to show. The customer can't choose another one. Used by booking apps. */
  readonly reservationAppStore = input<Store>();

  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly showAlerts = injectMessageAlerts();
  protected readonly groupText = injectGroupText();

  protected readonly stores = this.state.select(({ stores }) => stores.stores);
  protected readonly chosenStoreId = signal<string | null>(null);
  protected readonly store = computed(
    () => this.reservationAppStore() ?? this.stores()?.find(({ store_id }) => store_id === this.chosenStoreId()),
  );
  protected readonly isBookingApp = this.state.isBookingApp;
  protected readonly storeLatLng = storeLatLng;

  /**
   * Store whose order types and messages are displayed. In booking apps, this is the current store, even if the popup
   * shows the hours of another one.
   */
  private readonly orderingStore = computed(() => (this.isBookingApp() ? this.state.currentStore() : this.store()));

  protected readonly orderTypes = computed(() => {
    const store = this.orderingStore();
    return store ? orderTypeOptions.filter(({ isOffered }) => isOffered(store)) : [];
  });
  protected readonly orderType = linkedSignal(() => this.orderTypes()[0]?.value ?? 'delivery');
  protected readonly hours = computed(() => this.store() && hoursFor(this.store()!, this.orderType()));

  private readonly onlineRequest = computed(
    () => {
      const { store_id, group } = this.store() ?? {};
      return store_id ? { languageCode: this.state.language(), store_id, group } : undefined;
    },
    { equal: isEqual },
  );
  /**
   * Tells whether the store takes orders now. Requested separately, so that the opening hours don't wait for the
   * response.
   */
  protected readonly onlineStatus = screenResource(this.onlineRequest, request => this.checkStoreOnline(request));
  protected readonly note = computed(() => hoursNote(this.onlineStatus.value()));

  private readonly now = injectClock();
  private readonly allMessages = computed(
    () => activeMessages(this.orderingStore()?.quenvo_info_messages, 'storeSchedule', this.orderingStore(), this.now()),
    { equal: isEqual },
  );
  protected readonly messages = computed(() =>
    this.allMessages().filter(({ view_type }) => view_type?.includes('inline')),
  );
  protected readonly address = computed(() => this.store() && storeAddress(this.store()!, this.state.language()));
  protected readonly telephones = computed(() => telephonesOf(this.store() ?? {}));

  constructor() {
    this.state
      .watch(({ currentStore, stores }) => stores.stores && currentStore.currentStoreId)
      .pipe(filter(Boolean))
      .subscribe(store_id => this.choose(store_id));
  }

  protected choose(store_id: string) {
    this.chosenStoreId.set(store_id);
    this.showAlerts(this.allMessages());
  }

  private async checkStoreOnline(request: StoreOnlineRequest) {
    const info = await this.data.checkStoreOnline(request);
    if (info.success === false) return undefined;
    // Saves the response only for the current store, because the cart takes its preparation times from the state.
    if (request.store_id === this.state.currentStore()?.store_id) this.state.dispatch(new SetCheckStoreInfo(info));
    return info;
  }
}
