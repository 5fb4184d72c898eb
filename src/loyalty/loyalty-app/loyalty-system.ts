import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { filter } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import { SetLoyaltyCampaigns } from '../../core/store/loyalty';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { injectCustomerListLoader } from '../../customer/lists/list-loader';
import { Tab, TabShellComponent } from '../../frame/tab-shell';
import { onBackButton } from '../../ui/back-button';
import { injectWithErrorAlert } from '../../ui/with-error-alert';
import { injectContestLists } from '../contests/contest-lists';
import { countEntries } from '../contests/contest-rules';

const contestsTab = {
  path: 'loyalty-contests',
  label: 'loyaltySystem.loyalty-contests.loyalty-contests',
  icon: 'trophy',
};

/** Frame of the loyalty app's pages, with tabs for stamp cards, coupons and contests. */
@Component({
  selector: 'app-loyalty-system',
  imports: [TabShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '<app-tab-shell [tabs]="tabs()" />',
})
export class LoyaltySystemComponent {
  private readonly state = injectState();
  private readonly group = this.state.group;
  private readonly customerLists = inject(CustomerLists);

  /** Loads the customer's coupons for all tabs. */
  readonly couponList = injectCustomerListLoader(
    () => this.customerLists.loadCoupons(),
    () => true,
  );

  private readonly activeCouponCount = this.state.select(({ auth, customerCoupons }) =>
    auth.user ? customerCoupons.allCoupons?.filter(({ status }) => status === 'active').length : 0,
  );
  private readonly entryCount = this.state.select(({ loyaltySystem: { groupContests, activeContestDraws } }) =>
    groupContests?.length ? (countEntries(activeContestDraws) ?? 0) : undefined,
  );
  protected readonly tabs = computed<Tab[]>(() => [
    { path: 'loyalty-home', label: 'loyaltySystem.loyalty-home', icon: 'home' },
    {
      path: 'loyalty-coupons',
      label: 'loyaltySystem.loyalty-coupons',
      icon: 'coupon',
      badge: this.activeCouponCount() || undefined,
    },
    ...(this.group()?.contestSystemEnabled ? [{ ...contestsTab, badge: this.entryCount() }] : []),
    { path: 'loyalty-more', label: 'loyaltySystem.loyalty-more', icon: 'more' },
  ]);

  constructor() {
    const [router, data, withErrorAlert] = [inject(Router), inject(DataStorageService), injectWithErrorAlert()];
    const home = '/loyaltySystem/loyalty-home';
    // The back button leads to the home tab. On the home tab, the handler of `LoyaltyHomeComponent` has priority.
    onBackButton(() => void router.navigateByUrl(home, { replaceUrl: true }), 95);
    injectContestLists();
    this.state
      .watch(({ groupApp }) => groupApp.groupApp?.loyalty_products)
      .pipe(filter(Boolean))
      .subscribe(campaigns => this.state.dispatch(new SetLoyaltyCampaigns(campaigns)));
    // Checks the store's hours. If the store is closed, the response contains a message, which an alert shows.
    this.state
      .watch(({ currentStore }) => currentStore.currentStoreId)
      .pipe(filter(Boolean))
      .subscribe(store_id => {
        const { group = '' } = this.group() ?? {};
        void withErrorAlert(data.checkStoreSchedule({ store_id, group, languageCode: this.state.language() }));
      });
  }
}
