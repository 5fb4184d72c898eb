import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { isReached } from '../../customer/lists/reward-progress';
import { MarkupPipe } from '../../ui/texts/markup';
import { RewardBarComponent } from './reward-bar';

/** Link to the points page. Shows customers their progress towards the next reward, and guests the group's slogan. */
@Component({
  selector: 'app-point-system',
  imports: [MarkupPipe, RewardBarComponent, RouterLink, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.small]': 'isSmall()' },
  template: `
    @if (card(); as card) {
      <a routerLink="/points" replaceUrl>
        @if (card.slogan) {
          <span [innerHTML]="card.slogan | markup"></span>
        }
        @if (card.reward; as reward) {
          @if (card.isReached) {
            <span>
              {{ 'homepage.point-system.your-points' | translate }}: <b>{{ card.activePoints }}</b>
            </span>
            <b class="out">{{ 'homepage.point-system.cash-out-points' | translate }}</b>
          } @else {
            <span>{{ reward.title }}</span>
            <app-reward-bar [reward]="reward" [activePoints]="card.activePoints" />
          }
        }
        @if (card.pending) {
          <small>{{ card.pending }} {{ 'points.rewards.points-pending' | translate }}</small>
        }
      </a>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    a {
      display: grid;
      gap: var(--space-2);
      place-content: center stretch;
      min-height: 76px;
      padding: var(--space-2) var(--space-4);
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);
      color: var(--text);
      font-weight: 600;
      text-align: center;
      text-decoration: none;
    }

    :host(.small) a {
      font-size: var(--type-xs);
    }

    .out {
      justify-self: center;
      padding: var(--space-1) var(--space-4);
      border-radius: var(--buttonsBorderRadius);
      background: var(--accent);
      color: var(--accent-contrast);
      font-size: var(--type-xs);
    }

    small {
      color: var(--text-soft);
      font-weight: 400;
    }
  `,
})
export class PointSystemComponent {
  /** True for the smaller layout beside the catalog. */
  readonly isSmall = input(false, { transform: booleanAttribute });

  private readonly state = injectState();
  private readonly points = this.state.select(({ points }) => points);

  /** Null if there is nothing to show, for example until the points have loaded. */
  protected readonly card = computed(() => {
    const group = this.state.group();
    if (!group?.pointsSystem) return null;
    const slogan = group.points?.homePageMoto;
    if (this.state.visitor() === 'guest') return slogan ? { slogan } : null;
    const { userPoints, highestReward: reward } = this.points();
    if (!this.state.user() || !userPoints?.pointsSystem) return null;
    const { active: activePoints = 0, pending } = userPoints.pointsSystem;
    return reward || pending
      ? { reward, activePoints, pending, isReached: !!reward && isReached(reward, activePoints) }
      : null;
  });
}
