import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { paymentTermsPopup } from '../account/popups';
import { settings } from '../core/settings';
import { SetChangeChannelTimestamp } from '../core/store/app';
import { injectState } from '../core/store/state';
import { version } from '../core/version';
import { Session } from '../customer/session/session';
import { LoginPopupsService } from '../customer/sign-in/login-popups';
import { PageComponent } from '../frame/page';
import { openExternalUrl } from '../platform/browser';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { LoaderComponent } from '../ui/loader';
import { type MenuListEntry, MenuListComponent } from '../ui/menu-list';
import { GroupLogoComponent } from './group-logo';
import { HomeButtonComponent } from './home-button';
import { groupInfoPopup, userInfoPopup } from './popups';

type Entry = MenuListEntry & { hidden?: boolean };

/** Menu of booking apps: profile, coupons, contact and terms. */
@Component({
  selector: 'app-reservation-more-info',
  imports: [GroupLogoComponent, HomeButtonComponent, IconComponent, LoaderComponent, MenuListComponent, PageComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page title="reservation-app.more" [tabs]="false">
      <app-home-button slot="start" />
      @if (state.visitor() === 'unknown') {
        <app-loader />
      } @else {
        <app-group-logo (click)="reportLogoTap()" />
        <div class="links">
          @for (link of links(); track link.icon) {
            <button
              type="button"
              class="icon-button"
              [disabled]="!link.url"
              [attr.aria-label]="link.name"
              (click)="openExternalUrl(link.url)"
            >
              <app-icon src="assets/icons/{{ link.icon }}.svg" />
            </button>
          }
        </div>
        <app-menu-list keyPrefix="reservation-app" [entries]="entries()" />
        <footer>
          <a [attr.href]="settings.posSiteUrl || settings.makerSiteUrl || null" target="_blank" rel="noopener">
            Powered by {{ settings.makerSiteName }}
          </a>
          v{{ version }}
        </footer>
      }
    </app-page>
  `,
  styles: `
    app-page {
      --page-width: 500px;
    }

    @media (width <= 450px) {
      app-group-logo {
        --logo-height: 140px;
      }
    }

    .links {
      display: flex;
      gap: var(--space-3);
      justify-content: center;
      margin-bottom: var(--space-4);
    }

    footer {
      padding: var(--space-4);
      color: var(--text-soft);
      font-size: var(--type-xs);
      text-align: center;

      a {
        display: inline-block;
      }
    }
  `,
})
export class ReservationMoreInfoPage {
  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly loginPopups = inject(LoginPopupsService);
  private readonly session = inject(Session);

  protected readonly version = version;
  protected readonly settings = settings();
  protected readonly openExternalUrl = openExternalUrl;

  protected readonly links = computed(() => [
    { name: 'Facebook', icon: 'facebook', url: this.state.group()?.facebookUrl },
    { name: 'Instagram', icon: 'instagram', url: this.state.group()?.instagramUrl },
  ]);

  protected readonly entries = computed(() => {
    const isCustomer = this.state.visitor() === 'customer';
    const entries: Entry[] = [
      { text: 'login', icon: 'user', hidden: isCustomer, open: () => this.loginPopups.openLogin() },
      { text: 'profile', icon: 'user', hidden: !isCustomer, open: () => this.dialogs.open(userInfoPopup) },
      {
        text: 'user-coupons',
        icon: 'coupon',
        hidden: !isCustomer || !this.state.group()?.pointsSystem,
        open: () => this.router.navigateByUrl('/reservationSystem/reservation-discount-coupons', { replaceUrl: true }),
      },
      { text: 'contact', icon: 'phone', open: () => this.dialogs.open(groupInfoPopup) },
      { text: 'terms', icon: 'receipt', open: () => this.dialogs.open(paymentTermsPopup) },
      {
        text: 'logout',
        icon: 'logout',
        hidden: this.state.visitor() === 'guest',
        open: () => this.session.confirmSignOut(),
      },
    ];
    return entries.filter(({ hidden }) => !hidden);
  });

  /** After ten taps on the logo, `LiveUpdate` switches the update channel. */
  protected reportLogoTap() {
    this.state.dispatch(new SetChangeChannelTimestamp(Date.now()));
  }
}
