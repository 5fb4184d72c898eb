import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { LocalStorage } from '../../core/data/local-storage';
import { memberCardPicture } from '../../core/pictures';
import { injectState } from '../../core/store/state';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { PopupShellComponent } from '../../ui/popup-shell';
import { activeContest, countEntries } from '../contests/contest-rules';
import { migratePointsPopup } from '../popups';
import { InstoreCouponsComponent } from './instore-coupons';
import { instoreCoupons } from './stamps';

/** Member card to show at the till, with points, contest entries and the coupons for the till. */
@Component({
  selector: 'app-qrcard-modal',
  imports: [IconComponent, InstoreCouponsComponent, IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="loyaltySystem.member-card">
      <article>
        <div class="sums">
          @if (group()?.pointsSystem) {
            <p>
              {{ 'loyaltySystem.points' | translate }}
              <b><app-icon src="assets/icons/coins.svg" /> {{ totals().points ?? 0 }}</b>
            </p>
          }
          @if (totals().hasContest) {
            <p>
              {{ 'loyaltySystem.entries' | translate }}
              <b><app-icon src="assets/icons/coupon.svg" /> {{ totals().entryCount ?? 0 }}</b>
            </p>
          }
        </div>
        <div class="card">
          <img alt="" [hidden]="!isImageLoaded()" [src]="picture()" (load)="isImageLoaded.set(true)" />
          <p>{{ 'loyaltySystem.member-number' | translate }}</p>
          <b>{{ user()?.member_number }}</b>
        </div>
        @if (canMigrate()) {
          <ion-button fill="clear" size="small" (click)="migrate()">
            {{ 'loyaltySystem.already-have-member-number' | translate }}
          </ion-button>
        }
      </article>
      <h3>{{ 'loyaltySystem.instore-active-coupons' | translate }}</h3>
      <app-instore-coupons [coupons]="coupons()" />
    </app-popup-shell>
  `,
  styleUrl: './qrcard.scss',
})
export class QrcardModalComponent {
  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();

  protected readonly group = this.state.group;
  protected readonly user = this.state.user;
  protected readonly picture = computed(() => {
    const user = this.user();
    return user && memberCardPicture(this.group(), user);
  });
  protected readonly isImageLoaded = signal(false);
  protected readonly totals = this.state.select(({ points, loyaltySystem }) => ({
    points: points.userPoints?.pointsSystem?.active,
    hasContest: !!activeContest(loyaltySystem.groupContests, Date.now()),
    entryCount: countEntries(loyaltySystem.activeContestDraws),
  }));
  protected readonly coupons = this.state.select(({ customerCoupons }) =>
    instoreCoupons(customerCoupons.allCoupons ?? []),
  );

  /** Set if the customer has confirmed that they never had an old card. */
  private readonly hadNoOldCard = inject(LocalStorage).read('noOldMemberNumberConfirmed');
  protected readonly canMigrate = computed(() => !this.hadNoOldCard && !this.user()?.migration_points_taken);

  protected migrate() {
    void this.dialogs.open(migratePointsPopup);
  }
}
