import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { Reward } from '../../core/records/loyalty';
import { progressColour, rewardPercent } from '../../customer/lists/reward-progress';

/** Progress bar of the customer's points towards a reward. */
@Component({
  selector: 'app-reward-bar',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    role: 'progressbar',
    'aria-valuemin': '0',
    'aria-valuemax': '100',
    '[attr.aria-valuenow]': 'percent()',
    '[attr.aria-label]': 'reward().title',
    '[hidden]': 'percent() === undefined',
    '[style.--colour]': 'colour()',
    '[style.--percent]': "percent() + '%'",
  },
  template: `
    <i></i>
    <b>{{ percent() }}%</b>
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      width: 100%;
      font-size: var(--type-xs);
      font-variant-numeric: tabular-nums;
    }

    i {
      flex: 1;
      height: 8px;
      overflow: hidden;
      border-radius: var(--round);
      background: var(--line);

      &::before {
        display: block;
        width: var(--percent);
        height: 100%;
        border-radius: inherit;
        background: linear-gradient(100deg, transparent 30%, rgb(255 255 255 / 45%) 50%, transparent 70%) 150% 0 / 250%
          100% var(--colour);
        transition: width var(--calm);
        animation: shimmer 2.4s linear infinite;
        content: '';
      }
    }

    @media (forced-colors: active) {
      i {
        outline: 1px solid;
      }

      i::before {
        background: Highlight;
      }
    }

    @keyframes shimmer {
      to {
        background-position: -100% 0;
      }
    }
  `,
})
export class RewardBarComponent {
  readonly reward = input.required<Reward>();
  /** Points that the customer can spend; the bar is hidden while they are unknown. */
  readonly activePoints = input.required<number | undefined>();

  protected readonly percent = computed(() => {
    const active = this.activePoints();
    // Compares the type, because templates may pass null instead of undefined.
    return typeof active === 'number' ? rewardPercent(this.reward(), active) : undefined;
  });
  protected readonly colour = computed(
    () => `var(--ion-color-${progressColour(this.reward(), this.activePoints() ?? 0)})`,
  );
}
