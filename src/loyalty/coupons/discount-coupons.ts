import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import type { Coupon } from '../../core/records/loyalty';
import { SetFetchCouponsAgainTimestamp } from '../../core/store/loyalty';
import { selectHasKiosk, selectHasBottomButtonRoom } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { CouponCodes } from '../../customer/coupon-codes/coupon-codes';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { injectCustomerListLoader } from '../../customer/lists/list-loader';
import { ListStatusComponent } from '../../customer/lists/list-status';
import { injectCustomersOnly } from '../../frame/customers-only';
import { PageComponent } from '../../frame/page';
import { injectDialogs } from '../../ui/dialogs';
import { EmptyComponent } from '../../ui/empty';
import { IconComponent } from '../../ui/icon';
import { SegmentComponent } from '../../ui/segment';
import { Spinner } from '../../ui/spinner';
import { kioskCouponPopup } from '../popups';
import { CouponCardComponent } from './coupon-card';
import { type PromoChannel, filterByChannel, promoChannels } from './coupon-facts';
import { CouponScheduleComponent } from './coupon-schedule';

/** Page with the customer's coupons and a button to add one by its code. */
@Component({
  selector: 'app-discount-coupons',
  imports: [
    CouponCardComponent,
    CouponScheduleComponent,
    EmptyComponent,
    IconComponent,
    IonButton,
    ListStatusComponent,
    PageComponent,
    SegmentComponent,
    Spinner,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './discount-coupons.html',
  styleUrl: './discount-coupons.scss',
})
export class DiscountCouponsPage {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly customerLists = inject(CustomerLists);
  protected readonly couponCodes = inject(CouponCodes);

  protected readonly isBookingApp = this.state.isBookingApp;
  protected readonly keyPrefix = computed(() =>
    this.isBookingApp() ? 'reservation-app.discount-coupons' : 'discount-coupons',
  );
  protected readonly channels = promoChannels;
  protected readonly channel = signal<PromoChannel>('quenvo');
  protected readonly hasKiosk = this.state.select(selectHasKiosk);
  protected readonly list = injectCustomerListLoader(
    () => this.customerLists.loadCoupons(),
    () => this.allCoupons(),
  );
  protected readonly allCoupons = this.state.select(({ customerCoupons }) => customerCoupons.allCoupons);
  protected readonly shownChannel = computed(() => (this.hasKiosk() ? this.channel() : 'quenvo'));
  protected readonly shownCoupons = computed(() => filterByChannel(this.allCoupons() ?? [], this.shownChannel()));

  /** Undefined if there are several stores, since each has its own coupon hours. */
  protected readonly onlyStore = this.state.select(({ stores }) =>
    stores.stores?.length === 1 ? stores.stores[0] : undefined,
  );

  /** Position of the button that adds a coupon; null for guests, and if no store accepts coupon codes. */
  protected readonly addButtonPosition = this.state.select(state => {
    if (!state.auth.user || !state.stores.stores?.some(store => store.couponFieldActive)) return null;
    return selectHasBottomButtonRoom(state) ? 'footer' : 'bar';
  });

  constructor() {
    const { state } = this;
    state
      .watch(({ customerCoupons }) => customerCoupons.fetchCouponsAgainTimestamp)
      .pipe(filter(Boolean))
      .subscribe(() => {
        state.dispatch(new SetFetchCouponsAgainTimestamp(null));
        void this.list.load();
      });
    injectCustomersOnly('discount-coupons.you-must-be-logged-in-to-see-your-coupons');
    inject(DestroyRef).onDestroy(() => this.dialogs.close('discount-coupons.please-enter-your-coupon-code'));
  }

  protected enterCode() {
    void this.couponCodes.promptForCode();
  }

  protected showCode(coupon: Coupon) {
    void this.dialogs.open(kioskCouponPopup, { coupon, listedCoupons: this.allCoupons });
  }
}
