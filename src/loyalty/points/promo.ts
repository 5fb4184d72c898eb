import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import type { AlertButton } from '@ionic/core/components';
import { TranslatePipe } from '@ngx-translate/core';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import { promoPicture } from '../../core/pictures';
import type { ApiResult } from '../../core/records/api-result';
import type { InfoMessage } from '../../core/records/group';
import type { AppLanguage } from '../../core/records/texts';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { isReached } from '../../customer/lists/reward-progress';
import { infoMessagePopup } from '../../ordering/popups';
import { StoreSwitch } from '../../ordering/stores/store-switch';
import { openExternalUrl } from '../../platform/browser';
import { nativePlatform } from '../../platform/native-platform';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { PictureComponent } from '../../ui/picture';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';
import { PointsWordPipe } from '../../ui/texts/points-word';
import { showError } from '../../ui/with-error-alert';
import { CouponDatesComponent } from '../coupons/coupon-dates';
import { couponBenefits, minimumOrder } from '../coupons/coupon-facts';
import { notAtStorePopup } from '../popups';
import { CashOut, congratulate } from './cash-out';
import { CelebrationComponent } from './celebration';
import { injectChooseStore } from './choose-store';
import { injectPresenceCheck } from './presence';
import type { Promo, PromoKind } from './promo-opener';
import { relevantDates, storeGivesCoupon, storeGivesReward, storesWhereValid, storesWithReward } from './promo-rules';
import { RewardBarComponent } from './reward-bar';
import { RewardLimitsComponent } from './reward-limits';

export type PromoPopupResult =
  | 'coupon_get_success'
  | 'navigate_coupons_tab'
  | 'showLoginRegister'
  /** The customer wants to see a coupon that they already have from this offer. */
  | { openSpecificCouponTimestamp: string };

const onlyInAppsMessage: InfoMessage & Record<'title' | 'description', Record<AppLanguage, string>> = {
  id: 'only-in-apps',
  title: { el: 'Πληροφορίες προσφοράς', en: 'Offer information', de: 'Angebotsinformationen' },
  description: {
    el: 'Για να αποκτήσετε την προσφορά θα πρέπει να κατεβάσετε την mobile εφαρμογή στο κινητό σας!',
    en: 'In order to redeem the coupon you have to download the mobile app!',
    de: 'Um den Gutschein einzulösen, müssen Sie die mobile App herunterladen!',
  },
  download_app_btn: true,
};

/** Details of a reward or an offer, with the button to take it. */
@Component({
  selector: 'app-kiosk-get-promo-modal',
  imports: [
    CelebrationComponent,
    CouponDatesComponent,
    IonBadge,
    IonButton,
    PictureComponent,
    PopupShellComponent,
    RewardBarComponent,
    RewardLimitsComponent,
    Spinner,
    PointsWordPipe,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './promo.html',
  styleUrl: './promo.scss',
})
export class PromoPopupComponent {
  readonly promo = input.required<Promo>();
  readonly type = input.required<PromoKind>();

  readonly popup = injectPopup<PromoPopupResult>();
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly cashOut = inject(CashOut);
  private readonly customerLists = inject(CustomerLists);
  private readonly storeSwitch = inject(StoreSwitch);
  private readonly chooseStore = injectChooseStore();
  private readonly checkPresence = injectPresenceCheck();

  protected readonly keyPrefix = 'kiosk-page.kiosk-get-promo-modal';
  protected readonly openExternalUrl = openExternalUrl;
  protected readonly user = this.state.user;
  protected readonly stores = this.state.select(({ stores }) => stores.stores ?? []);
  protected readonly activePoints = this.state.select(({ points }) => points.userPoints?.pointsSystem?.active);

  protected readonly picture = computed(() => {
    const folder = this.type() === 'reward' ? 'rewards' : 'coupon-rule-images';
    return promoPicture(this.state.group(), folder, this.promo().image);
  });
  protected readonly benefits = computed(() => (this.type() === 'reward' ? [] : couponBenefits(this.promo())));
  protected readonly minimumOrder = computed(() => minimumOrder(this.promo()));
  protected readonly dates = computed(() => relevantDates(this.promo()));
  /** False if the customer can't take the reward in any store. */
  protected readonly isValidSomewhere = computed(
    () => !!storesWhereValid(this.promo(), this.stores(), this.state.group()).length,
  );
  /** False if no store gives the reward, or if it is a discount of a single store, which customers get in its cart. */
  protected readonly canBeTakenHere = computed(
    () => !!storesWithReward(this.promo(), this.stores(), this.state.group()).length,
  );
  protected readonly canTake = computed(
    () =>
      !!this.user() &&
      (this.type() === 'couponRule' || (this.canBeTakenHere() && isReached(this.promo(), this.activePoints()))),
  );

  protected readonly needsLogin = computed(() => ['guest', 'unidentified'].includes(this.state.visitor()));

  protected readonly isCelebrating = signal(false);

  protected async take() {
    if (this.popup.locked()) return;
    this.popup.lock(true);
    const result = await (this.type() === 'reward' ? this.usePoints() : this.useCouponRule()).catch(() => undefined);
    this.popup.lock(false);
    if (result) this.popup.close(result);
  }

  /**
   * Closes the popup to show the coupon that the customer already has. If there is a coupon for each store, the
   * customer chooses the store first.
   */
  protected async showCoupon() {
    const couponTimestamps = this.promo().ruleAlreadyUsedCouponTimestamp ?? [];
    if (!Array.isArray(couponTimestamps))
      return this.popup.close({ openSpecificCouponTimestamp: `${couponTimestamps}` });
    if (!couponTimestamps.length) return;
    const storesWithCoupon = this.stores().filter(store =>
      couponTimestamps.some(coupon => coupon.store_id === store.store_id && coupon.timestamp),
    );
    const store_id = await this.storeSwitch.choose({
      storesForSelection: storesWithCoupon.map(store => ({ ...store, hasTheOffer: true })),
    });
    const coupon = couponTimestamps.find(coupon => coupon.store_id === store_id);
    if (coupon) this.popup.close({ openSpecificCouponTimestamp: `${coupon.timestamp}` });
  }

  private async usePoints(): Promise<PromoPopupResult | undefined> {
    const store_id = await this.chooseStore(store => storeGivesReward(this.promo(), store, this.state.group()));
    if (!store_id) return undefined;
    const response = await this.cashOut.take(this.promo(), store_id);
    if (!response) return undefined;
    const showCouponButton = { text: `${this.keyPrefix}.see-the-coupon`, role: 'coupon' };
    return (await this.celebrate(response, showCouponButton)) === showCouponButton.role
      ? 'navigate_coupons_tab'
      : 'coupon_get_success';
  }

  private async useCouponRule(): Promise<PromoPopupResult | undefined> {
    const { id = '', only_apps_redeem, gps_check, checkDeviceIdCouponStatus } = this.promo();
    const { customer_id } = this.user() ?? {};
    if (only_apps_redeem && !nativePlatform()) {
      await this.dialogs.open(infoMessagePopup, { infoMessage: onlyInAppsMessage });
      return undefined;
    }
    if (gps_check) {
      const presence = await this.checkPresence();
      const isAtStore =
        presence.message === 'success' || (await this.dialogs.open(notAtStorePopup, { presence })) === 'success';
      if (!isAtStore) return undefined;
    }
    const { device_id } = this.state.now(state => state.platformInfo);
    if (only_apps_redeem && checkDeviceIdCouponStatus && !device_id)
      return void this.dialogs.toast('popups.check-gps-coupon-rule-modal.something-went-wrong-try-again');
    const store_id = await this.chooseStore(store => storeGivesCoupon(this.promo(), store));
    // Another customer may have signed in while the phone was determining its position.
    if (!store_id || customer_id !== this.user()?.customer_id) return undefined;

    const response = await responseOrNull(this.data.useCouponRule({ store_id, coupon_rule_id: id, device_id }));
    if (response?.success) {
      void this.customerLists.loadPoints();
      await this.celebrate(response);
      return 'navigate_coupons_tab';
    }
    await showError(this.dialogs, response);
    const existingTimestamp = response?.comment_id === 'active_coupon_exists' && response.coupon_timestamp;
    return existingTimestamp ? { openSpecificCouponTimestamp: `${existingTimestamp}` } : undefined;
  }

  /** Shows the animation and the success alert; resolves with the role of the tapped button. */
  private async celebrate(response: ApiResult, ...buttons: AlertButton[]) {
    this.popup.lock(false);
    this.isCelebrating.set(true);
    return (await congratulate(this.dialogs, response, ...buttons)).role;
  }
}
