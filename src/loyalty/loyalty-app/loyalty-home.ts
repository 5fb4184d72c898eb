import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, map, pairwise, startWith, switchMap, timer } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import { headerLogo, promoPicture } from '../../core/pictures';
import type { CouponRule } from '../../core/records/loyalty';
import { selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { CustomerLists, onReconnect } from '../../customer/lists/customer-lists';
import { ListStatusComponent } from '../../customer/lists/list-status';
import { FreshLoginComponent } from '../../customer/sign-in/fresh-login';
import { LoginPopupsService } from '../../customer/sign-in/login-popups';
import { LanguageSelectionComponent } from '../../frame/language-selection';
import { PageComponent } from '../../frame/page';
import { AnimationComponent } from '../../ui/animation';
import { onBackButton } from '../../ui/back-button';
import { confirmExit } from '../../ui/confirm-exit';
import { injectDialogs } from '../../ui/dialogs';
import { FloatingDirective } from '../../ui/floating';
import { IconComponent } from '../../ui/icon';
import { PictureComponent } from '../../ui/picture';
import { screenResource } from '../../ui/screen-resource';
import { SlidesComponent } from '../../ui/slides';
import { injectWithErrorAlert } from '../../ui/with-error-alert';
import { AvatarComponent } from '../avatar';
import { LoyaltyContestItemComponent } from '../contests/contest-item';
import { activeContest, countEntries } from '../contests/contest-rules';
import { injectFullNamePrompt } from '../contests/full-name';
import { injectPromo } from '../points/promo-opener';
import { campaignInformationPopup, createCouponPopup, memberCardPopup, migratePointsPopup } from '../popups';
import { StoreDatePipe } from '../store-date';
import { LoyaltyBalanceComponent } from './balance';
import { injectHomePrompts } from './home-prompts';
import { InstoreCouponsComponent } from './instore-coupons';
import { RankComponent } from './rank';
import { StampCardComponent } from './stamp-card';
import { instoreCoupons, stampsOf } from './stamps';

/** Home page of the loyalty app: points, stamp cards, offers, the running contest and coupons for the till. */
@Component({
  selector: 'app-loyalty-home',
  imports: [
    AnimationComponent,
    AvatarComponent,
    FreshLoginComponent,
    IconComponent,
    InstoreCouponsComponent,
    LanguageSelectionComponent,
    ListStatusComponent,
    LoyaltyBalanceComponent,
    LoyaltyContestItemComponent,
    FloatingDirective,
    PageComponent,
    PictureComponent,
    RankComponent,
    RouterLink,
    SlidesComponent,
    StampCardComponent,
    StoreDatePipe,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './loyalty-home.html',
  styleUrl: './loyalty-home.scss',
})
export class LoyaltyHomeComponent {
  protected readonly state = injectState();
  protected readonly loginPopups = inject(LoginPopupsService);
  protected readonly dialogs = injectDialogs();
  private readonly data = inject(DataStorageService);
  private readonly router = inject(Router);
  private readonly customerLists = inject(CustomerLists);
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly openPromo = injectPromo(
    async () => (await this.withErrorAlert(this.fetchOffers('customer')))?.coupon_rules,
  );
  private readonly promptForFullName = injectFullNamePrompt();
  protected readonly popups = {
    campaignInformation: campaignInformationPopup,
    createCoupon: createCouponPopup,
    migratePoints: migratePointsPopup,
  };

  protected readonly group = this.state.group;
  protected readonly user = this.state.user;
  protected readonly isGuest = computed(() => this.state.visitor() === 'guest');
  protected readonly logo = computed(() => headerLogo(this.group(), this.state.isDark()));

  private readonly loyaltyState = this.state.select(({ loyaltySystem }) => loyaltySystem);
  protected readonly ranking = computed(() => this.loyaltyState().userRanking);
  protected readonly products = computed(() => {
    const { userLoyaltyProducts, unableToLoadUserLoyaltyProducts: hasFailed } = this.loyaltyState();
    return userLoyaltyProducts ?? (this.isGuest() || hasFailed ? [] : null);
  });
  /** Empty until the stamps have loaded. */
  protected readonly stampCards = computed(() => {
    const products = this.products();
    const rules = this.loyaltyState().campaignsArray?.rules?.filter(({ active }) => active) ?? [];
    return products ? rules.map(rule => ({ rule, stamps: stampsOf(rule, products) })) : [];
  });

  /** True for 3.5 seconds after the customer's rank has improved. */
  protected readonly hasRankedUp = toSignal(
    this.state
      .watch(({ loyaltySystem }) => loyaltySystem.userRanking?.rank)
      .pipe(
        pairwise(),
        filter(([before, now]) => !!before && !!now && now < before),
        switchMap(() =>
          timer(3500).pipe(
            map(() => false),
            startWith(true),
          ),
        ),
      ),
  );

  protected readonly runningContest = computed(() => activeContest(this.loyaltyState().groupContests, Date.now()));
  protected readonly entryCount = computed(() => countEntries(this.loyaltyState().activeContestDraws));

  /** Coupons for the till that can be used now; null for customers without any coupons. */
  protected readonly activeInstoreCoupons = this.state.select(({ customerCoupons: { allCoupons: coupons } }) =>
    coupons?.length ? instoreCoupons(coupons).filter(({ status }) => status === 'active') : null,
  );
  protected readonly areCouponsLoaded = this.state.select(({ customerCoupons }) => !!customerCoupons.allCoupons);

  /** Recipient of the offers: a `customer_id` or "guest". Undefined until there is a current store. */
  private readonly offerRecipient = this.state.select(state => {
    const recipient = selectVisitor(state) === 'guest' ? 'guest' : state.auth.user?.customer_id;
    return state.currentStore.currentStoreId ? recipient : undefined;
  });
  protected readonly offers = screenResource(
    this.offerRecipient,
    async offerRecipient => (await this.withErrorAlert(this.fetchOffers(offerRecipient)))?.coupon_rules,
  );
  protected readonly slidesOptions = {
    autoplay: true,
    effect: 'fade' as const,
    fadeEffect: { crossFade: true },
    pagination: { clickable: true },
  };

  constructor() {
    onBackButton(() => void confirmExit(this.dialogs));
    injectHomePrompts();
    onReconnect(() => this.offers.reload());
  }

  protected pictureOf(offer: CouponRule) {
    return promoPicture(this.group(), 'coupon-rule-images', offer.image);
  }

  protected async showCard() {
    await this.dialogs.open(memberCardPopup);
    await this.promptForFullName();
  }

  protected async openOffer(offer: CouponRule) {
    const result = await this.openPromo(offer, 'couponRule');
    if (!result) return;
    // Loads the new coupon for the next page, because the WebSocket may have failed to report it.
    void this.customerLists.loadCoupons();
    void this.router.navigateByUrl('/loyaltySystem/loyalty-coupons', { replaceUrl: true });
  }

  private fetchOffers(offerRecipient: string) {
    const store_id = this.state.now(({ currentStore }) => currentStore.currentStoreId) ?? '';
    if (offerRecipient !== 'guest') return this.data.getCustomerLoyaltyRules({ store_id });
    return this.data.getGuestLoyaltyRules({ store_id, group: this.group()?.group ?? '' });
  }
}
