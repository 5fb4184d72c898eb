import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, take } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import { LocalStorage } from '../../core/data/local-storage';
import { groupLogo } from '../../core/pictures';
import type { Coupon, CouponRule, Reward } from '../../core/records/loyalty';
import { SetFetchCouponsAgainTimestamp } from '../../core/store/loyalty';
import { selectIsVisitorKnown, selectVisitor, usesKiosks } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { onReconnect } from '../../customer/lists/customer-lists';
import { ListStatusComponent } from '../../customer/lists/list-status';
import { isReached, progressColour } from '../../customer/lists/reward-progress';
import { LoginButtonComponent } from '../../customer/sign-in/login-button';
import { PageComponent } from '../../frame/page';
import { injectDialogs } from '../../ui/dialogs';
import { EmptyComponent } from '../../ui/empty';
import { IconComponent } from '../../ui/icon';
import { LoaderComponent } from '../../ui/loader';
import { screenResource } from '../../ui/screen-resource';
import { SegmentComponent } from '../../ui/segment';
import { injectWithErrorAlert } from '../../ui/with-error-alert';
import { CouponCardComponent } from '../coupons/coupon-card';
import { type Promo, type PromoKind, injectPromo } from '../points/promo-opener';
import { RewardCardsComponent } from '../points/reward-cards';
import { kioskCardInfoPopup, kioskCouponPopup } from '../popups';
import { MemberCodeComponent } from './member-code';
import { OfferCardComponent } from './offer-card';

type Segment = 'couponRules' | 'pointRewards' | 'kiosk-coupons';

/** Content of the selected segment; only the field for that segment is set. */
interface SegmentContent {
  offers?: CouponRule[];
  rewards?: Reward[];
  coupons?: Coupon[];
}

/** Kiosk page: the member card, and the offers, rewards and coupons for kiosks in the stores. */
@Component({
  selector: 'app-kiosk',
  imports: [
    CouponCardComponent,
    EmptyComponent,
    IconComponent,
    IonBadge,
    ListStatusComponent,
    LoaderComponent,
    LoginButtonComponent,
    MemberCodeComponent,
    OfferCardComponent,
    PageComponent,
    RewardCardsComponent,
    SegmentComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './kiosk.html',
  styleUrl: './kiosk.scss',
})
export class KioskPageComponent {
  protected readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly localStorage = inject(LocalStorage);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly openPromoPopup = injectPromo(async () => {
    const { store_id, group } = this.requestContext();
    return (await this.fetchContent('couponRules', true, store_id ?? '', group ?? ''))?.offers;
  });

  protected readonly groupLogo = groupLogo;

  protected readonly points = this.state.select(({ auth, groupApp, points }) =>
    auth.user && groupApp.groupApp?.pointsSystem ? points.userPoints?.pointsSystem : undefined,
  );
  private readonly highestReward = this.state.select(({ points }) => points.highestReward);
  protected readonly pointsColour = computed(() => {
    const reward = this.highestReward();
    return reward ? progressColour(reward, this.points()?.active ?? 0) : 'dark';
  });

  protected readonly segment = signal<Segment>('couponRules');
  protected readonly segments = computed(() => {
    const allSegments: { value: Segment; label: string; isOffered: unknown }[] = [
      { value: 'couponRules', label: 'kiosk-page.coupon-rules', isOffered: true },
      { value: 'pointRewards', label: 'kiosk-page.point-rewards', isOffered: this.state.group()?.pointsSystem },
      { value: 'kiosk-coupons', label: 'kiosk-page.kiosk-coupons', isOffered: this.state.user() },
    ];
    return allSegments.filter(({ isOffered }) => isOffered);
  });

  private readonly requestContext = this.state.select(({ auth, currentStore, customerCoupons, groupApp }) => ({
    customer_id: auth.user?.customer_id,
    store_id: currentStore.currentStoreId,
    group: groupApp.groupApp?.group,
    /** Changes when a coupon was added or a code has expired, and thereby reloads the content. */
    reloadTimestamp: customerCoupons.fetchCouponsAgainTimestamp,
  }));
  protected readonly isVisitorKnown = this.state.select(selectIsVisitorKnown);
  protected readonly content = screenResource(
    () => (this.isVisitorKnown() ? { ...this.requestContext(), segment: this.segment() } : undefined),
    ({ segment, customer_id, store_id, group }) =>
      this.fetchContent(segment, !!customer_id, store_id ?? '', group ?? ''),
  );
  private readonly coupons = computed(() => this.content.value()?.coupons);
  protected readonly isAnyRewardReached = computed(
    () => !!this.content.value()?.rewards?.some(reward => this.points() && isReached(reward, this.points()?.active)),
  );

  protected readonly rewards = computed(() => this.content.value()?.rewards?.filter(({ active }) => active) ?? []);

  /** Coupon to open as soon as it has loaded: "newest", or the `timestamp` of a coupon. */
  private couponToOpen: 'newest' | string | null = null;

  constructor() {
    const { state } = this;
    if (inject(ActivatedRoute).snapshot.queryParamMap.get('openFirstCoupon')) this.showCoupon('newest');
    state
      .watch(({ groupApp }) => groupApp.groupApp)
      .pipe(filter(group => !!group && !group.pointsSystem && !group.couponsPage))
      .subscribe(() => void this.router.navigateByUrl('/homepage', { replaceUrl: true }));
    state
      .watch(({ auth }) => !!auth.user)
      .pipe(filter(Boolean), take(1))
      .subscribe(() => void this.explainCardOnce());
    // Shows the offers instead of the coupons to guests, and to customers who sign out on this page.
    state
      .watch(selectVisitor)
      .pipe(filter(visitor => visitor === 'guest' && this.segment() === 'kiosk-coupons'))
      .subscribe(() => this.segment.set('couponRules'));
    onReconnect(() => this.content.reload());
    toObservable(this.content.value).subscribe(content => this.openRequestedCoupon(content?.coupons));
    // Resets the timestamp. Otherwise the next page with coupons would load its list twice.
    inject(DestroyRef).onDestroy(() => state.dispatch(new SetFetchCouponsAgainTimestamp(null)));
  }

  protected explainCard() {
    void this.dialogs.open(kioskCardInfoPopup);
  }

  protected showCode(coupon: Coupon) {
    void this.dialogs.open(kioskCouponPopup, { coupon, listedCoupons: this.coupons });
  }

  protected async openPromo(promo: Promo, type: PromoKind) {
    const result = await this.openPromoPopup(promo, type);
    if (!result) return;
    if (typeof result === 'object') return this.showCoupon(result.openSpecificCouponTimestamp);
    // All coupon rules on this page give coupons for the kiosk; some rewards give coupons for the app only.
    const isForKiosk = type === 'couponRule' || (usesKiosks(this.state.group()) && (promo.only_kiosk || promo.kiosk));
    if (isForKiosk) this.showCoupon('newest');
    else if (result === 'navigate_coupons_tab')
      void this.router.navigateByUrl('/discount-coupons', { replaceUrl: true });
  }

  /** Opens the explanation of the member card, once per device. */
  private explainCardOnce() {
    if (this.localStorage.read('kioskInfoModalOpened')) return;
    this.localStorage.write('kioskInfoModalOpened', true);
    // Stops if the browser blocks localStorage, because the popup would otherwise open at every visit.
    if (!this.localStorage.read('kioskInfoModalOpened')) return;
    void this.dialogs.open(kioskCardInfoPopup, {}, { whenIdle: () => true });
  }

  private async fetchContent(
    segment: Segment,
    isSignedIn: boolean,
    store_id: string,
    group: string,
  ): Promise<SegmentContent | undefined> {
    if (segment === 'kiosk-coupons') {
      const response = await this.withErrorAlert(this.data.getCustomerKioskCoupons());
      return response && { coupons: response.coupons ?? [] };
    }
    const response = await this.withErrorAlert(
      isSignedIn ? this.data.getCustomerCouponRules({ store_id }) : this.data.getGuestCouponRules({ store_id, group }),
    );
    return (
      response && (segment === 'couponRules' ? { offers: response.coupon_rules } : { rewards: response.rewards ?? [] })
    );
  }

  private showCoupon(newestOrTimestamp: string) {
    this.couponToOpen = newestOrTimestamp;
    this.segment.set('kiosk-coupons');
  }

  /** Opens the code of `couponToOpen`. If the coupon isn't in the list yet, tries again with the next response. */
  private openRequestedCoupon(coupons: Coupon[] = []) {
    const { couponToOpen } = this;
    const coupon =
      couponToOpen === 'newest' ? coupons[0] : coupons.find(({ timestamp }) => `${timestamp}` === couponToOpen);
    if (!coupon) return;
    this.couponToOpen = null;
    if (coupon.status === 'active') this.showCode(coupon);
  }
}
