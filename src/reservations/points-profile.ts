import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../core/store/state';
import { HistoryComponent } from '../loyalty/points/history';
import { ProfileComponent } from '../loyalty/points/profile';
import { PopupShellComponent } from '../ui/popup-shell';
import { injectGroupText } from '../ui/texts/group-text';
import { levelsOf, pointsForLevels } from './card-levels';

/** The customer's points: summary and history. */
@Component({
  selector: 'app-reservation-points-profile-modal',
  imports: [HistoryComponent, IonButton, PopupShellComponent, ProfileComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="reservation-app.points-analysis">
      @if (showsHistory()) {
        <app-history />
      } @else {
        <app-profile />
        @if (levelPoints(); as levelPoints) {
          <p>
            {{ 'reservation-app.for-loyalty-levels' | translate }} ({{ levelPoints.levelNames }})
            {{ 'reservation-app.valid-points-is-the-points-user-for' | translate }} {{ levelPoints.months }}
            {{ 'reservation-app.months' | translate }}.
          </p>
          <p>
            {{ 'reservation-app.total-points-card-levels' | translate }}: <b>{{ levelPoints.total }}</b>
          </p>
        }
      }
      @if (records().length) {
        <ion-button slot="footer" (click)="showsHistory.set(!showsHistory())">
          {{ 'reservation-app.' + (showsHistory() ? 'back' : 'details') | translate }}
        </ion-button>
      }
    </app-popup-shell>
  `,
  styles: `
    p {
      margin-top: var(--space-3);
    }
  `,
})
export class ReservationPointsProfileModalComponent {
  private readonly state = injectState();
  private readonly groupText = injectGroupText();
  protected readonly records = this.state.select(({ points }) => points.userPoints?.records ?? []);
  protected readonly showsHistory = signal(false);

  /**
   * Data for the note about card levels: their names, the number of months for which points count, and the customer's
   * points. `null` if the group has set no levels or no number of months.
   */
  protected readonly levelPoints = computed(() => {
    const levels = levelsOf(this.state.group());
    const months = Number(this.state.group()?.points?.loyaltyCardLevelExpirationPointsMonths);
    if (!levels.length || !months) return null;
    const levelNames = levels.map(({ name }) => this.groupText(name)).join(' ');
    return { levelNames, months, total: pointsForLevels(this.records(), months) };
  });
}
