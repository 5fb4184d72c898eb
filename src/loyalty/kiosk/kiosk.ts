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
import { selectVisitor, usesKiosks } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { onReconnect } from '../../customer/lists/customer-lists';
import { isReached, progressColour } from '../../customer/lists/reward-progress';
import { LoginButtonComponent } from '../../customer/sign-in/login-button';
import { LoginPopupsService } from '../../customer/sign-in/login-popups';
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

/** What the segment on show has. */
interface Found {
  offers?: CouponRule[];
  rewards?: Reward[];
  coupons?: Coupon[];
}

/** The member card for the kiosks in the stores, and what there is to be had at them. */
@Component({
  selector: 'app-kiosk',
  imports: [
    CouponCardComponent,
    EmptyComponent,
    IconComponent,
    IonBadge,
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
  private readonly device = inject(LocalStorage);
  private readonly logins = inject(LoginPopupsService);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly open = injectPromo(async () => {
    const { store_id, group } = this.question();
    return (await this.load('couponRules', true, store_id ?? '', group ?? ''))?.offers;
  });

  protected readonly groupLogo = groupLogo;

  protected readonly points = this.state.select(({ auth, groupApp, points }) =>
    auth.user && groupApp.groupApp?.pointsSystem ? points.userPoints?.pointsSystem : undefined,
  );
  private readonly highest = this.state.select(({ points }) => points.highestReward);
  protected readonly pointsColour = computed(() => {
    const reward = this.highest();
    return reward ? progressColour(reward, this.points()?.active ?? 0) : 'dark';
  });

  protected readonly segment = signal<Segment>('couponRules');
  protected readonly segments = computed(() => {
    const all: { value: Segment; label: string; offered: unknown }[] = [
      { value: 'couponRules', label: 'kiosk-page.coupon-rules', offered: true },
      { value: 'pointRewards', label: 'kiosk-page.point-rewards', offered: this.state.group()?.pointsSystem },
      { value: 'kiosk-coupons', label: 'kiosk-page.kiosk-coupons', offered: this.state.user() },
    ];
    return all.filter(({ offered }) => offered);
  });

  private readonly question = this.state.select(({ auth, currentStore, customerCoupons, groupApp }) => ({
    customer_id: auth.user?.customer_id,
    store_id: currentStore.currentStoreId,
    group: groupApp.groupApp?.group,
    /** A coupon has come, or the code of one has run out. */
    again: customerCoupons.fetchCouponsAgainTimestamp,
  }));
  protected readonly found = screenResource(
    () => (this.state.visitor() === 'unknown' ? undefined : { ...this.question(), segment: this.segment() }),
    ({ segment, customer_id, store_id, group }) => this.load(segment, !!customer_id, store_id ?? '', group ?? ''),
  );
  private readonly coupons = computed(() => this.found.value()?.coupons);
  protected readonly someReached = computed(
    () => !!this.found.value()?.rewards?.some(reward => this.points() && isReached(reward, this.points()?.active)),
  );

  protected readonly rewards = computed(() => this.found.value()?.rewards?.filter(({ active }) => active) ?? []);

  /** The coupon that opens as soon as it is there: the newest, or that of a time. */
  private toOpen: 'newest' | string | null = null;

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
      .subscribe(() => void this.explainOnce());
    // A guest has no coupons, nor has a customer who signs out here.
    state
      .watch(selectVisitor)
      .pipe(filter(visitor => visitor === 'guest' && this.segment() === 'kiosk-coupons'))
      .subscribe(() => this.segment.set('couponRules'));
    onReconnect(() => this.found.reload());
    toObservable(this.found.value).subscribe(found => this.openCoupon(found?.coupons));
    // Left there, it would have the next page of coupons load its list again.
    inject(DestroyRef).onDestroy(() => state.dispatch(new SetFetchCouponsAgainTimestamp(null)));
  }

  protected explainCard() {
    void this.dialogs.open(kioskCardInfoPopup);
  }

  protected showCode(coupon: Coupon) {
    void this.dialogs.open(kioskCouponPopup, { coupon, listed: this.coupons });
  }

  protected async openPromo(promo: Promo, type: PromoKind) {
    const result = await this.open(promo, type);
    if (!result) return;
    if (typeof result === 'object') return this.showCoupon(result.openSpecificCouponTimestamp);
    if (usesKiosks(this.state.group()) && (promo.only_kiosk || promo.kiosk)) this.showCoupon('newest');
    else if (result === 'navigate_coupons_tab') void this.router.navigateByUrl('/discount-coupons');
  }

  /** Once on each device, for the first customer. */
  private explainOnce() {
    if (this.device.read('kioskInfoModalOpened')) return;
    this.device.write('kioskInfoModalOpened', true);
    // A browser that remembers nothing would have it open at every visit.
    if (!this.device.read('kioskInfoModalOpened')) return;
    void this.dialogs.open(kioskCardInfoPopup, {}, { whenIdle: () => true });
  }

  private async load(segment: Segment, known: boolean, store_id: string, group: string): Promise<Found | undefined> {
    if (segment === 'kiosk-coupons') {
      const answer = await this.withErrorAlert(this.data.getCustomerKioskCoupons());
      return answer && { coupons: answer.coupons ?? [] };
    }
    const answer = await this.withErrorAlert(
      known ? this.data.getCustomerCouponRules({ store_id }) : this.data.getGuestCouponRules({ store_id, group }),
    );
    return answer && (segment === 'couponRules' ? { offers: answer.coupon_rules } : { rewards: answer.rewards ?? [] });
  }

  private showCoupon(which: string) {
    this.toOpen = which;
    this.segment.set('kiosk-coupons');
  }

  /** One that is not there yet may come with the next answer. */
  private openCoupon(coupons: Coupon[] = []) {
    const { toOpen } = this;
    const coupon = toOpen === 'newest' ? coupons[0] : coupons.find(({ timestamp }) => `${timestamp}` === toOpen);
    if (!coupon) return;
    this.toOpen = null;
    if (coupon.status === 'active') this.showCode(coupon);
  }
}
