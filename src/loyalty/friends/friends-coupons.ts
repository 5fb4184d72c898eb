import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { sortBy } from 'es-toolkit';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import type { Coupon, CouponStatus } from '../../core/records/loyalty';
import { SetAffiliateReceiversArray, SetTriggerFetchReceiversCoupons } from '../../core/store/loyalty';
import { injectState } from '../../core/store/state';
import { CustomerLists, onReconnect } from '../../customer/lists/customer-lists';
import { injectCustomerListLoader } from '../../customer/lists/list-loader';
import { ListStatusComponent } from '../../customer/lists/list-status';
import { injectDialogs } from '../../ui/dialogs';
import { EmptyComponent } from '../../ui/empty';
import { storeName } from '../../ui/texts/store-name';
import { couponBenefits, minimumOrder, statusColour } from '../coupons/coupon-facts';
import { StoreDatePipe } from '../store-date';

/** Used coupons come first, because the customer can create a coupon of their own for each of them. */
const statusOrder: Partial<Record<CouponStatus, number>> = { used: 1, active: 2, expired: 3 };
const sortPosition = ({ status }: Coupon) => (status && statusOrder[status]) ?? 4;

/**
 * Coupons that friends received for the customer's code. For each coupon that a friend has used, the customer can
 * create a coupon for themselves.
 */
@Component({
  selector: 'app-affiliate-receivers-coupons',
  imports: [EmptyComponent, IonBadge, IonButton, ListStatusComponent, StoreDatePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './friends-coupons.html',
  styleUrl: './friends-coupons.scss',
})
export class AffiliateReceiversCouponsComponent {
  readonly affiliate_coupon_code = input.required<string>();

  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly customerLists = inject(CustomerLists);

  private readonly loadedCoupons = this.state.select(({ affiliate }) => affiliate.affiliateReceiversCoupons);
  protected readonly coupons = computed(() => {
    const coupons = this.loadedCoupons();
    return coupons && sortBy(coupons, [sortPosition]);
  });
  protected readonly list = injectCustomerListLoader(
    () =>
      this.customerLists.load(
        'friends',
        () => this.data.fetchFriendsCoupons({ affiliate_coupon_code: this.affiliate_coupon_code() }),
        ({ receiversCoupons }) => [new SetAffiliateReceiversArray(receiversCoupons ?? [])],
      ),
    () => this.loadedCoupons(),
  );
  /** True from the confirmation dialog until the server's response. */
  protected readonly creatingCoupon = signal(false);

  protected readonly keyPrefix = 'cart.cart-components.cart-active-coupons';
  protected readonly colour = statusColour;
  protected readonly minimumOrder = minimumOrder;
  protected readonly benefits = (coupon: Coupon) => (coupon.discountType === 'combined' ? [] : couponBenefits(coupon));

  constructor() {
    onReconnect(() => void this.list.load());
    this.state.each(SetTriggerFetchReceiversCoupons).subscribe(() => void this.list.load());
  }

  protected async createCouponFor(coupon: Coupon) {
    this.creatingCoupon.set(true);
    const header = 'affiliate.senders-coupon-created';
    const isConfirmed = await this.dialogs.confirm('affiliate.sender-do-you-want-tocreate-coupon', { header });
    const store_id = isConfirmed && (await this.selectStore());
    if (store_id) await this.createSendersCoupon(coupon, store_id);
    this.creatingCoupon.set(false);
  }

  /** Asks the customer at which store their new coupon will be valid. Resolves with undefined if they cancel. */
  private async selectStore(): Promise<string | undefined> {
    const stores = this.state.now(({ stores }) => stores.stores) ?? [];
    const currentStoreId = this.state.currentStore()?.store_id;
    if (stores.length === 1) return currentStoreId;
    const { role, values } = await this.dialogs.alert('', {
      id: 'store-of-coupon',
      header: 'points.rewards.select-store-for-cash-out',
      inputs: stores.map(store => ({
        type: 'radio',
        label: storeName(store, this.state.language(), 'plain'),
        value: store.store_id,
        checked: store.store_id === currentStoreId,
      })),
      buttons: [
        { text: 'cancel', role: 'cancel' },
        { text: 'points.rewards.cash-out', role: 'confirm', handler: (store_id?: string) => !!store_id },
      ],
    });
    // In Ionic 9, an alert with radio buttons resolves with a single value, not with a list.
    return role === 'confirm' ? `${values as unknown as string}` : undefined;
  }

  private async createSendersCoupon(coupon: Coupon, store_id: string) {
    const result = await responseOrNull(this.data.createSendersCoupon({ coupon, store_id }));
    if (result === undefined) return;
    // Reloads the coupons even after a failure, because the coupon may have been created anyway.
    void this.list.load();
    if (!result?.response) return void this.dialogs.toast('errorMessages.problem_reaching_server');
    const { success, comments } = result.response;
    if (success) void this.dialogs.alert(comments || 'success', { header: 'affiliate.senders-coupon-created' });
    else void this.dialogs.toast(this.dialogs.serverMessage(result.response));
  }
}
