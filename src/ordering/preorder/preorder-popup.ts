import {
  ChangeDetectionStrategy,
  Component,
  OnInit,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { mergeAltDineIn } from '../../core/order-type';
import type { PreorderDate, PreorderResponse } from '../../core/records/delivery';
import { selectOrderType } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { preorderDay } from '../../ui/dates/dates';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { SegmentComponent, type SegmentOption } from '../../ui/segment';
import { type Option, SelectComponent } from '../../ui/select';
import { Spinner } from '../../ui/spinner';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { offersOf } from '../delivery-method/offers';
import { OrderNow } from '../order-now/order-now';
import { hoursNote } from '../stores/store-online-check';
import { PreorderCalendar } from './preorder-calendar';
import { type PreorderOrderType, daysFor, fixedHour, isByDay, isSlotOffered, initialOrderType } from './preorder-rules';
import { preparationTime } from './preparation-time';

const slotGoneKey = 'popups.pre-order-popup.the-date-for-preorder-is-not-longer-available-please-select-another-date';

const keyPrefix = 'popups.pre-order-popup.';
const deliveryKeys = {
  title: `${keyPrefix}title-delivery`,
  now: `${keyPrefix}instantOrderDelivery`,
  readyIn: `${keyPrefix}order-will-be-delivered-in`,
  soon: `${keyPrefix}order-will-be-delivered-as-soon-as-possible-delivery`,
};

const textKeys = {
  delivery: deliveryKeys,
  takeaway: {
    title: `${keyPrefix}title-take-away`,
    now: `${keyPrefix}instantOrderTakeAway`,
    readyIn: `${keyPrefix}order-will-be-ready-in`,
    soon: `${keyPrefix}order-will-be-delivered-as-soon-as-possible-takeaway`,
  },
  dinein: { title: '', now: `${keyPrefix}instantOrder`, readyIn: '', soon: '' },
  none: { ...deliveryKeys, now: `${keyPrefix}instantOrder` },
};

/** Popup to choose between ordering now and a preorder slot. */
@Component({
  selector: 'app-preorder-popup',
  imports: [IonButton, PopupShellComponent, SegmentComponent, SelectComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './preorder-popup.html',
  styleUrl: './preorder-popup.scss',
})
export class PreorderPopupComponent implements OnInit {
  readonly isSlotGone = input(false);
  readonly initialSegment = input<'orderNow' | 'preOrder'>();
  readonly isForPreorderProduct = input(false);

  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly calendar = inject(PreorderCalendar);
  private readonly analytics = inject(AnalyticsService);
  private readonly translateService = inject(TranslateService);
  private readonly deliveryMethod = inject(DeliveryMethod);
  private readonly orderNow = inject(OrderNow);

  protected readonly segment = signal<'orderNow' | 'preOrder'>('orderNow');
  protected readonly loading = signal(true);
  private readonly response = signal<PreorderResponse | undefined>(undefined);

  private readonly offers = this.state.select(({ stores }) => offersOf(stores.stores));
  protected readonly orderType = computed(() => mergeAltDineIn(this.state.orderType()));
  private readonly savedSlot = this.state.select(state => state.deliveryMethodAddress.selectedPreorderDate);
  protected readonly preparation = this.state.select(state =>
    preparationTime(state.stores.checkStoreOnlineInfo, selectOrderType(state)),
  );

  // Preselects order type, date and hour if the customer has chosen them before, or if there is only one possibility.
  protected readonly selectedType = linkedSignal(() =>
    initialOrderType(this.offers(), this.orderType(), this.savedSlot(), this.response()),
  );
  protected readonly days = computed(() => daysFor(this.response(), this.selectedType()));
  protected readonly date = linkedSignal(() => {
    const days = this.days();
    const savedDay = days.find(({ day }) => day === this.savedSlot()?.date);
    return (days.length === 1 ? days[0] : savedDay)?.day ?? null;
  });
  protected readonly day = computed(() => this.days().find(({ day }) => day === this.date()));
  protected readonly hour = linkedSignal(() => {
    const [day, slot] = [this.day(), this.savedSlot()];
    const savedHour = slot?.date === day?.day && day?.time_slots.find(hour => hour === slot?.hour);
    return fixedHour(day, this.selectedType()) ?? (savedHour || null);
  });
  /**
   * Hours to choose from; undefined if no day is chosen, or if the day needs no choice of an hour. Empty if the store is
   * closed on that day.
   */
  protected readonly hourOptions = computed(() => {
    const [day, selectedType] = [this.day(), this.selectedType()];
    if (!day || fixedHour(day, selectedType)) return undefined;
    if (day.time_slots.length && isByDay(this.response(), selectedType)) return undefined;
    return day.time_slots.map(hour => ({ value: hour, name: hour }));
  });

  protected readonly dayOptions = computed(() =>
    this.days().map(({ day, day_schedule }) => ({
      value: day,
      name: preorderDay(day, this.state.language()),
      disabled: day_schedule?.active === false,
    })),
  );
  protected readonly methodOptions = computed(() => {
    const { delivery, takeaway, dineIn } = this.offers();
    const createOption = (value: string, name: string) => ({
      value,
      name,
      disabled: !daysFor(this.response(), value).length,
    });
    return [
      ...(delivery ? [createOption('delivery', 'Delivery')] : []),
      ...(takeaway ? [createOption('takeaway', 'Take away')] : []),
      ...(dineIn ? [createOption('dinein', 'Dine in')] : []),
    ] as Option<PreorderOrderType>[];
  });
  /** True if the store has no preorder days for the chosen order type or, if none is chosen, for any order type. */
  protected readonly hasNoDays = computed(
    () =>
      !!this.response() &&
      !this.days().length &&
      (!!this.orderType() || this.methodOptions().every(({ disabled }) => disabled)),
  );
  protected readonly textKeys = computed(() => textKeys[this.orderType() ?? 'none']);
  protected readonly segments = computed((): SegmentOption<'orderNow' | 'preOrder'>[] => [
    { value: 'orderNow', label: this.textKeys().now },
    { value: 'preOrder', label: `${keyPrefix}preOrder` },
  ]);

  ngOnInit() {
    this.analytics.report('preorder_modal_loaded');
    const button = this.initialSegment();
    const showsSlots = this.savedSlot() || this.isSlotGone() || this.isForPreorderProduct();
    this.segment.set(button ?? (showsSlots ? 'preOrder' : 'orderNow'));
    if (this.isSlotGone()) void this.dialogs.alert(slotGoneKey);
    void this.fetch();
  }

  /** Loads the preorder days. Also checks the saved slot, even if the popup is closed during the request. */
  private async fetch() {
    const result = await this.calendar.load();
    if (result) this.showDays(result);
    this.loading.set(false);
  }

  private showDays(result: PreorderResponse) {
    this.response.set(result);
    const note = hoursNote(result.store_schedule_status);
    if (note && result.store_schedule_status?.preorder_status === false) void this.dialogs.alert(note);
    const slot = this.savedSlot();
    // Doesn't use `selectedType()`, which is null if the store no longer takes preorders.
    if (!slot || isSlotOffered(slot, this.orderType() ?? slot.selectedMethod, result)) return;
    this.deliveryMethod.dropPreorder();
    void this.dialogs.alert(slotGoneKey);
  }

  protected async confirm() {
    const [selectedType, date, hour, orderType] = [this.selectedType(), this.date(), this.hour(), this.orderType()];
    if (this.segment() === 'orderNow') this.save(null);
    else if (!selectedType || !date || !hour) return;
    else if (orderType && orderType !== selectedType && !(await this.confirmOrderType(selectedType))) return;
    else {
      const { preorderAcceptDisableDeliveryTime, preorderAcceptDisablePickupTime } = this.response() ?? {};
      const byDayFlags = { preorderAcceptDisableDeliveryTime, preorderAcceptDisablePickupTime };
      this.save({ date, hour, selectedMethod: selectedType, ...byDayFlags });
      if (orderType !== selectedType) this.changeOrderType(selectedType);
    }
    this.popup.close();
  }

  private save(selectedPreorderDate: PreorderDate | null) {
    this.deliveryMethod.change({ selectedPreorderDate });
    if (selectedPreorderDate) this.analytics.report('set_preorder_date_time');
  }

  private confirmOrderType(orderType: PreorderOrderType) {
    const parts = [
      'popups.pre-order-popup.you-are-about-to-change-your-delivery-method-to',
      orderType,
      'popups.pre-order-popup.do-you-want-to-continue',
    ];
    return this.dialogs.confirm(parts.map(part => this.translateService.instant(part)).join(' '), { no: 'no' });
  }

  /**
   * Changes the order type. Selects take-away without asking for a store, because the slots belong to the current
   * store.
   */
  private changeOrderType(orderType: PreorderOrderType) {
    const hasSeveralStores = this.state.now(({ stores }) => (stores.stores?.length ?? 0) > 1);
    if (orderType === 'takeaway' && hasSeveralStores) this.deliveryMethod.chooseTakeaway();
    else void this.orderNow.begin(orderType === 'takeaway' ? 'take-away' : 'delivery');
  }
}
