import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { PageComponent } from '../../frame/page';
import { StoreSwitch } from '../../ordering/stores/store-switch';
import { LoginButtonComponent } from '../../realtime/login-button';
import { injectDialogs } from '../../ui/dialogs';
import { EmptyComponent } from '../../ui/empty';
import { IconComponent } from '../../ui/icon';
import { closestStore, hallOfFame, migratePoints } from '../popups';

/** What else there is for members. */
@Component({
  selector: 'app-loyalty-more',
  imports: [EmptyComponent, IconComponent, LoginButtonComponent, PageComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page title="loyaltySystem.loyalty-more" [tabs]="false">
      @if (state.user()) {
        <ul>
          @for (entry of entries(); track entry.text) {
            <li>
              <button type="button" (click)="entry.open()">
                <app-icon [src]="'assets/icons/' + entry.icon + '.svg'" />
                <span>{{ 'loyaltySystem.loyalty-more-page.' + entry.text | translate }}</span>
                <app-icon src="assets/icons/chevron-right.svg" />
              </button>
            </li>
          }
        </ul>
      } @else if (state.visitor() !== 'unknown') {
        <app-empty text="loyaltySystem.login-for-more-options" animation="user" [width]="180">
          <app-login-button />
        </app-empty>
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

    ul {
      margin: 0;
      padding: 0;
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);
      list-style: none;
    }

    li + li {
      border-top: 1px solid var(--line);
    }

    button {
      display: flex;
      gap: var(--space-4);
      align-items: center;
      width: 100%;
      min-height: 60px;
      padding: 0 var(--space-4);
      border: 0;
      background: none;
      text-align: start;
      cursor: pointer;
    }

    span {
      flex: 1;
      font-weight: 600;
    }

    app-icon {
      color: var(--accent-text);
      font-size: 24px;

      &:last-child {
        color: var(--text-soft);
        font-size: 18px;
      }
    }
  `,
})
export class LoyaltyMorePage {
  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly stores = inject(StoreSwitch);

  protected readonly entries = computed(() => {
    const ranked = this.state.group()?.loyalty_products?.coupon_rules?.some(({ active }) => active);
    const migrated = this.state.user()?.migration_points_taken;
    return [
      { text: 'points', icon: 'coins', open: () => this.go('/points') },
      { text: 'my-account', icon: 'user', open: () => this.go('/account-settings') },
      ...(ranked ? [{ text: 'hof', icon: 'medal', open: () => this.dialogs.open(hallOfFame) }] : []),
      ...(migrated ? [] : [{ text: 'migrate-points', icon: 'transfer', open: () => this.dialogs.open(migratePoints) }]),
      { text: 'store-info', icon: 'store', open: () => this.chooseStore() },
    ];
  });

  private go(path: string) {
    return this.router.navigateByUrl(path, { replaceUrl: true });
  }

  private async chooseStore() {
    const store_id = await this.dialogs.open(closestStore);
    if (store_id) await this.stores.change(store_id);
  }
}
