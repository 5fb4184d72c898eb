import { ChangeDetectionStrategy, Component, computed, input, linkedSignal, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { Contest } from '../../core/records/contest';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { SegmentComponent } from '../../ui/segment';
import { countEntries } from '../contests/contest-rules';
import { contestEntriesPopup } from '../popups';

/** Card with the customer's points and their entries in the contest. Has tabs if the group offers both. */
@Component({
  selector: 'app-loyalty-balance',
  imports: [IconComponent, IonButton, RouterLink, SegmentComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <header>
      <h2>{{ (showsPoints() ? 'loyaltySystem.points' : 'loyaltySystem.entries') | translate }}</h2>
      @if (showsPoints()) {
        <ion-button fill="outline" size="small" routerLink="/points" replaceUrl>
          {{ 'points.history-title' | translate }}
        </ion-button>
      } @else {
        <ion-button fill="outline" size="small" [disabled]="!runningContest()" (click)="openContest()">
          {{ 'loyaltySystem.contest' | translate }}
        </ion-button>
      }
    </header>
    @if (showsPoints() && !state.user()?.migration_points_taken) {
      <ion-button size="small" (click)="transferPressed.emit()">{{
        'loyaltySystem.transfer-points' | translate
      }}</ion-button>
    }
    @if (total() !== undefined) {
      <p class="sum">
        <app-icon [src]="showsPoints() ? 'assets/icons/coins.svg' : 'assets/icons/coupon.svg'" />
        <b>{{ total() }}</b>
      </p>
    }
    @if (showsPoints()) {
      <small>{{ 'loyaltySystem.points-take-time' | translate }}</small>
    }
    @if (tabs().length > 1) {
      <app-segment [options]="tabs()" [value]="tab()" (choose)="tab.set($event)" />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
      justify-items: center;
      padding: var(--space-4);
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);
    }

    header {
      display: flex;
      align-items: center;
      justify-content: space-between;
      justify-self: stretch;
      min-height: 44px;
    }

    .sum {
      display: flex;
      gap: var(--space-3);
      align-items: center;
      font-size: 2.75rem;
      line-height: 1;

      app-icon {
        color: var(--accent-text);
      }
    }

    app-segment {
      width: 50%;
      min-width: 200px;
    }

    small {
      color: color-mix(in srgb, var(--ion-color-danger) 80%, var(--text));
      text-align: center;
    }
  `,
})
export class LoyaltyBalanceComponent {
  readonly runningContest = input<Contest>();

  readonly transferPressed = output();

  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  protected readonly tabs = computed(() => {
    const { pointsSystem, contestSystemEnabled } = this.state.group() ?? {};
    return [
      ...(pointsSystem ? [{ value: 'points', label: 'loyaltySystem.points' }] : []),
      ...(contestSystemEnabled ? [{ value: 'draws', label: 'loyaltySystem.entries' }] : []),
    ];
  });
  protected readonly tab = linkedSignal(() => this.tabs()[0]?.value);
  protected readonly showsPoints = computed(() => this.tab() === 'points');
  private readonly activePoints = this.state.select(({ points }) => points.userPoints?.pointsSystem?.active);
  private readonly entryCount = this.state.select(({ loyaltySystem }) =>
    countEntries(loyaltySystem.activeContestDraws),
  );
  /** Number of points or entries; undefined until the points have loaded. */
  protected readonly total = computed(() => (this.showsPoints() ? this.activePoints() : (this.entryCount() ?? 0)));

  protected openContest() {
    void this.dialogs.open(contestEntriesPopup, { contest: this.runningContest() });
  }
}
