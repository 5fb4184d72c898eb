import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { maxBy } from 'es-toolkit';
import { timer } from 'rxjs';
import { storeSchedulePopup } from '../../account/popups';
import { CategoryBarComponent } from '../../catalog/category-bar';
import { ListScroll } from '../../catalog/list-scroll';
import { CatalogLoader } from '../../catalog/loader';
import { CatalogNav } from '../../catalog/nav';
import { NoticesComponent } from '../../catalog/notices';
import { CatalogProblemComponent } from '../../catalog/problem';
import { reportVisit } from '../../catalog/report-visit';
import { injectStoreFromUrl } from '../../catalog/store-from-url';
import { selectOwnCoupons, selectTickedCoupon } from '../../checkout/coupons/coupon-problem';
import { tickCoupon } from '../../checkout/coupons/tick-coupon';
import type { Coupon } from '../../core/records/loyalty';
import type { CartProduct } from '../../core/records/product';
import { ClearCart, SetCartProducts } from '../../core/store/cart';
import { SetOrderComments } from '../../core/store/checkout';
import { injectState } from '../../core/store/state';
import { PageComponent } from '../../frame/page';
import { InfoMessageBoard } from '../../ordering/info-messages/info-message-board';
import { storePlacePopup } from '../../ordering/popups';
import { resetExtras } from '../../ordering/saved-cart/saved-options';
import { injectDialogs, preloadPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { SpinnerLabelDirective } from '../../ui/spinner-label';
import { storeAddress, storeName } from '../../ui/texts/store-name';
import { catalogPath } from '../catalog-path';
import { couponPickerPopup, staffPopup } from '../popups';
import { ReservationCatalogCouponsComponent } from './catalog-coupons';
import { ServiceListComponent } from './service-list';

/**
 * Page with the services of the current store. Adding a service to the cart starts its booking. When the booking is
 * closed, the service is removed from the cart.
 */
@Component({
  selector: 'app-reservation-catalog',
  imports: [
    CatalogProblemComponent,
    CategoryBarComponent,
    IconComponent,
    NoticesComponent,
    PageComponent,
    ReservationCatalogCouponsComponent,
    ServiceListComponent,
    SpinnerLabelDirective,
    TranslatePipe,
  ],
  providers: [CatalogLoader, ListScroll],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './catalog.html',
  styleUrl: './catalog.scss',
})
export class ReservationCatalogPage {
  protected readonly nav = inject(CatalogNav);
  protected readonly loader = inject(CatalogLoader);
  protected readonly messages = new InfoMessageBoard('catalog');
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly destroyRef = inject(DestroyRef);
  /** `cart_id` of the service that is being booked. */
  private bookedLineId?: string;
  /**
   * `timestamp` of a coupon that was unticked because it doesn't fit the booked service. The coupon is ticked again
   * when its own service is booked.
   */
  private untickedCouponTimestamp?: Coupon['timestamp'];
  protected readonly hasPointsSystem = computed(() => !!this.state.group()?.pointsSystem);

  protected readonly store = this.state.currentStore;
  protected readonly name = computed(() => storeName(this.store() ?? {}, this.state.language(), 'plain'));
  protected readonly address = computed(() => storeAddress(this.store() ?? {}, this.state.language()));

  /** Content of the bar above the list: categories or hyper-categories. `undefined` if there is no bar. */
  protected readonly categoryBar = computed(() => {
    const groups = this.nav.hyperCategories();
    if (!groups || this.loader.problem()) return undefined;
    if (!groups.length || this.nav.showsOneCategory()) return 'categories';
    return this.store()?.virtual_store_change_hyper_categories_buttons ? undefined : 'groups';
  });

  constructor() {
    this.loader.restoresHyperCategory = true;
    injectStoreFromUrl(catalogPath);
    reportVisit();
    preloadPopup(staffPopup);
    // The URL contains `showCouponsModal` if the customer has just received a coupon for a reward.
    if (inject(ActivatedRoute).snapshot.queryParamMap.has('showCouponsModal'))
      timer(1000)
        .pipe(takeUntilDestroyed())
        .subscribe(() => this.bookedLineId || this.chooseCoupon());
    this.state.watch(({ cart }) => cart.products).subscribe(lines => lines?.length && this.keepOneService(lines));
  }

  /**
   * Keeps a single service in the cart: the newest one. A free service that a coupon adds doesn't replace the one that
   * is being booked.
   */
  private keepOneService(lines: CartProduct[]) {
    if (lines.length === 1) {
      if (!this.bookedLineId) void this.book(lines[0]);
      return;
    }
    const bookedLine = lines.find(({ cart_id }) => cart_id === this.bookedLineId);
    const newestLine = maxBy(lines, ({ cart_id }) => Number(cart_id))!;
    const line = (newestLine.gift && bookedLine) || newestLine;
    if (line !== bookedLine) {
      // The customer has opened another service by a link and added it.
      this.bookedLineId = undefined;
      this.dialogs.close(staffPopup.id);
    }
    this.state.dispatch(new SetCartProducts([line]));
  }

  private async book({ cart_id, product_id }: CartProduct) {
    this.bookedLineId = cart_id;
    this.dialogs.close(couponPickerPopup.id);
    // Clears the comments and extras of an earlier booking that was not sent.
    this.state.dispatch(new SetOrderComments(null), ...resetExtras(this.store()));
    this.matchCouponTo(product_id);
    await this.dialogs.open(staffPopup, { product_id });
    // Another service has replaced this one.
    if (this.bookedLineId !== cart_id) return;
    this.bookedLineId = undefined;
    if (this.state.now(({ cart }) => cart.products?.length)) this.dropService();
    // Unticks the coupon for the removed service. Otherwise the server might add the service to the cart again.
    this.matchCouponTo();
  }

  /**
   * Ticks the coupon for the booked service. Unticks a coupon for another service, because it would be used up without
   * effect.
   */
  private matchCouponTo(product_id?: string) {
    const coupon =
      this.state.now(selectTickedCoupon) ??
      this.state.now(selectOwnCoupons).find(({ timestamp }) => timestamp === this.untickedCouponTimestamp);
    if (!coupon?.product_id) return;
    const isForService = coupon.product_id === product_id;
    this.untickedCouponTimestamp = isForService ? undefined : coupon.timestamp;
    this.state.dispatch(...this.state.now(tickCoupon(coupon, isForService)));
  }

  private dropService() {
    this.state.dispatch(new ClearCart());
    // Covers the page for a moment, so that an accidental second tap doesn't start another booking.
    if (!this.destroyRef.destroyed) setTimeout(this.dialogs.showSpinner(), 610);
  }

  protected chooseCoupon() {
    void this.dialogs.open(couponPickerPopup);
  }

  protected openLocation() {
    void this.dialogs.open(storePlacePopup, { selectedStore: this.store()! });
  }

  protected openInfo() {
    void this.dialogs.open(storeSchedulePopup, { reservationAppStore: this.store()! });
  }
}
