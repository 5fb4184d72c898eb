import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { injectState } from '../../core/store/state';
import { ListStatusComponent } from '../../customer/lists/list-status';
import { LoginButtonComponent } from '../../customer/sign-in/login-button';
import { PageComponent } from '../../frame/page';
import { StoreSwitch } from '../../ordering/stores/store-switch';
import { injectDialogs } from '../../ui/dialogs';
import { EmptyComponent } from '../../ui/empty';
import { MenuListComponent } from '../../ui/menu-list';
import { loyaltyStorePopup, hallOfFamePopup, migratePointsPopup } from '../popups';

/** Menu with the other pages of the loyalty app. */
@Component({
  selector: 'app-loyalty-more',
  imports: [EmptyComponent, ListStatusComponent, LoginButtonComponent, MenuListComponent, PageComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page title="loyaltySystem.loyalty-more" [tabs]="false">
      @if (state.user()) {
        <app-menu-list keyPrefix="loyaltySystem.loyalty-more-page" [entries]="entries()" />
      } @else if (state.visitor() === 'guest') {
        <app-empty text="loyaltySystem.login-for-more-options" animation="user" [width]="180">
          <app-login-button />
        </app-empty>
      } @else {
        <app-list-status />
      }
    </app-page>
  `,
  styles: `
    app-page {
      --page-width: 100%;

      @media (width > 1000px) {
        --page-width: 50%;
      }
    }
  `,
})
export class LoyaltyMorePage {
  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly storeSwitch = inject(StoreSwitch);

  protected readonly entries = computed(() => {
    const { pointsSystem, loyalty_products } = this.state.group() ?? {};
    const hasRanking = loyalty_products?.coupon_rules?.some(({ active }) => active);
    const hasMigrated = this.state.user()?.migration_points_taken;
    return [
      ...(pointsSystem ? [{ text: 'points', icon: 'coins', open: () => this.navigate('/points') }] : []),
      { text: 'my-account', icon: 'user', open: () => this.navigate('/account-settings') },
      ...(hasRanking ? [{ text: 'hof', icon: 'medal', open: () => this.dialogs.open(hallOfFamePopup) }] : []),
      ...(hasMigrated
        ? []
        : [{ text: 'migrate-points', icon: 'transfer', open: () => this.dialogs.open(migratePointsPopup) }]),
      { text: 'store-info', icon: 'store', open: () => this.chooseStore() },
    ];
  });

  private navigate(path: string) {
    return this.router.navigateByUrl(path, { replaceUrl: true });
  }

  private async chooseStore() {
    const store_id = await this.dialogs.open(loyaltyStorePopup);
    if (store_id) await this.storeSwitch.change(store_id);
  }
}
