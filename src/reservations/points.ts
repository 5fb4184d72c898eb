import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../core/store/state';
import { CustomerLists } from '../customer/lists/customer-lists';
import { injectCustomerListLoader } from '../customer/lists/list-loader';
import { ListStatusComponent } from '../customer/lists/list-status';
import { LoginButtonComponent } from '../customer/sign-in/login-button';
import { PageComponent } from '../frame/page';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { LoaderComponent } from '../ui/loader';
import { levelName, levelsOf, nextLevel } from './card-levels';
import { HomeButtonComponent } from './home-button';
import { BookingMemberCardComponent } from './member-card';
import { pointsAnalysisPopup } from './popups';
import { ReservationRewardsComponent } from './rewards';

/** Page with the customer's points, member card and rewards. */
@Component({
  selector: 'app-reservation-points-page',
  imports: [
    BookingMemberCardComponent,
    HomeButtonComponent,
    IconComponent,
    ListStatusComponent,
    LoaderComponent,
    LoginButtonComponent,
    PageComponent,
    ReservationRewardsComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page title="reservation-app.points" [tabs]="false">
      <app-home-button slot="start" />
      @switch (state.visitor()) {
        @case ('unknown') {
          <app-loader />
        }
        @case ('guest') {
          <p class="guest">{{ 'reservation-app.connectToGetAccess' | translate }}</p>
          <app-login-button />
        }
        @default {
          @if (points(); as points) {
            <div class="row">
              {{ 'reservation-app.active-points' | translate }}:
              <b>{{ points.active }} {{ 'reservation-app.point' | translate }}</b>
              <button
                type="button"
                class="icon-button"
                [attr.aria-label]="'reservation-app.points-analysis' | translate"
                (click)="showRecords()"
              >
                <app-icon src="assets/icons/info.svg" />
              </button>
            </div>
          } @else {
            <app-list-status [list]="list" />
          }
          @if (state.user() && nextCardLevel(); as level) {
            <p>
              {{ 'reservation-app.uNeed' | translate }} {{ level.points }}
              {{ 'reservation-app.pointsToWIn' | translate }} {{ levelName(level, state.language()) }}
            </p>
          }
        }
      }
      @if (state.visitor() === 'guest' || (state.visitor() === 'customer' && levels().length)) {
        <app-booking-member-card />
      }

      <h2>{{ 'reservation-app.vipBenefits' | translate }}</h2>
      <ul>
        @for (benefit of benefits; track benefit) {
          <li>{{ 'reservation-app.' + benefit | translate }}</li>
        }
      </ul>
      <h2>{{ 'reservation-app.bonusMember' | translate }}</h2>
      <!-- Hides the rewards during a sign-in instead of removing them, so that a guest who has chosen a reward can
      continue with it afterwards. -->
      <app-reservation-rewards [hidden]="state.visitor() === 'unknown'" />
    </app-page>
  `,
  styles: `
    app-page {
      --page-width: 630px;
    }

    .guest {
      margin-bottom: var(--space-3);
      text-align: center;
    }

    app-login-button {
      width: fit-content;
      margin: 0 auto var(--space-5);
    }

    .row {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      min-height: 52px;
      padding-left: var(--space-4);
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);

      b {
        margin-left: auto;
      }

      + p {
        margin-top: var(--space-2);
        color: var(--text-soft);
        font-size: var(--type-xs);
      }
    }

    app-booking-member-card {
      margin-top: var(--space-5);
    }

    h2 {
      margin: var(--space-6) 0 var(--space-3);
      font-size: var(--type-m);

      @media (width >= 600px) {
        text-align: center;
      }
    }

    ul {
      margin: 0;
      padding: 0 var(--space-4);
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);
      list-style: none;
    }

    li {
      display: flex;
      padding: var(--space-3) 0;

      &::before {
        margin-right: var(--space-2);
        color: var(--accent-text);
        content: '•';
      }

      + li {
        border-top: 1px solid var(--line);
      }
    }
  `,
})
export class ReservationPointsPage {
  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly customerLists = inject(CustomerLists);

  protected readonly benefits = ['easyBook', 'reservationNopoints', 'priority'];
  /** Null until the points have loaded. Customers without a balance have 0 points. */
  protected readonly points = this.state.select(
    ({ points }) => points.userPoints && (points.userPoints.pointsSystem ?? { active: 0 }),
  );
  protected readonly list = injectCustomerListLoader(
    () => this.customerLists.loadPoints(),
    () => this.points(),
  );

  protected readonly levels = computed(() => levelsOf(this.state.group()));
  protected readonly nextCardLevel = computed(() =>
    nextLevel(this.levels(), this.state.user()?.current_loyalty_card_level),
  );
  protected readonly levelName = levelName;

  protected showRecords() {
    void this.dialogs.open(pointsAnalysisPopup);
  }
}
