import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { selectHasTabBar, selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { LoginPopupsService } from '../customer/sign-in/login-popups';
import { OfferedMethods } from '../ordering/delivery-method/offered-methods';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import type { MenuKey } from './menu-key';
import { catalogSearchPopup } from './popups';

interface Tab {
  /** Key of the page that the tab opens; undefined if it opens a popup. */
  key?: MenuKey;
  label: string;
  icon: string;
  isVisible?: () => unknown;
  open: () => void;
}

/** Tab bar for narrow windows, shown if the group has activated it. */
@Component({
  selector: 'app-menu-footer-tabs',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (isVisible()) {
      <nav [attr.aria-label]="'ui.tabs' | translate" [class]="currentPage()">
        @for (tab of tabs(); track tab.label) {
          <button
            type="button"
            [attr.aria-label]="tab.label | translate"
            [attr.aria-current]="tab.key === currentPage() ? 'page' : null"
            (click)="tab.open()"
          >
            <app-icon [src]="tab.icon" />
          </button>
        }
      </nav>
    }
  `,
  styleUrl: './menu-footer-tabs.scss',
})
export class MenuFooterTabsComponent {
  private readonly state = injectState();
  private readonly router = inject(Router);
  private readonly loginPopups = inject(LoginPopupsService);
  private readonly offeredMethods = inject(OfferedMethods);
  private readonly dialogs = injectDialogs();
  protected readonly currentPage = this.state.select(state => state.groupApp.activeRoute);
  private readonly width = this.state.select(state => selectWindowWidth(state) ?? Infinity);
  private readonly isEnabled = this.state.select(selectHasTabBar);
  protected readonly isVisible = computed(() => this.isEnabled() && this.width() < 900 && this.currentPage());

  /** True for guests who use a table's account. They can't open the pages of customers, nor the home page. */
  private readonly isTableAccount = computed(() => !!this.state.user()?.only_dinein);

  private readonly allTabs: Tab[] = [
    {
      key: 'homepage',
      label: 'pages.homepage',
      icon: 'assets/flatIcons/coffe.svg',
      isVisible: () => !this.isTableAccount(),
      open: () => this.openPage('homepage'),
    },
    {
      key: 'catalog',
      label: 'pages.catalog',
      icon: 'assets/icons/bag.svg',
      open: () => this.startOrder(),
    },
    {
      key: 'points',
      label: 'pages.points',
      icon: 'assets/flatIcons/b-letter.svg',
      isVisible: () => this.state.group()?.pointsSystem,
      open: () => this.openPage('points'),
    },
    {
      key: 'account-settings',
      label: 'account-settings.account',
      icon: 'assets/flatIcons/login.svg',
      isVisible: () => !this.isTableAccount(),
      open: () => {
        const openAccount = () => this.openPage('account-settings');
        if (this.state.visitor() === 'guest') this.loginPopups.requireLogin(openAccount);
        else openAccount();
      },
    },
    {
      label: 'catalog.search-modal.title',
      icon: 'assets/icons/search.svg',
      isVisible: () => this.currentPage() === 'catalog' && this.width() > 330,
      open: () => void this.dialogs.open(catalogSearchPopup),
    },
  ];
  protected readonly tabs = computed(() => this.allTabs.filter(({ isVisible }) => !isVisible || isVisible()));

  private openPage(key: MenuKey) {
    void this.router.navigateByUrl(`/${key}`, { replaceUrl: true });
  }

  private startOrder() {
    if (this.currentPage() === 'homepage') this.offeredMethods.startOrder({ navigate: true });
    else this.openPage('catalog');
  }
}
