import { ChangeDetectionStrategy, Component, booleanAttribute, input, output } from '@angular/core';
import type { Reward, UserPoints } from '../../core/records/loyalty';
import { RewardCardComponent } from './reward-card';

/** Rewards side by side; a tap on a button of one opens it. */
@Component({
  selector: 'app-reward-cards',
  imports: [RewardCardComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.pairs]': 'rewards().length > 1' },
  template: `
    @for (reward of rewards(); track $index) {
      <app-reward-card
        [reward]="reward"
        [points]="points()"
        [takes]="hasTakeButtons()"
        (look)="opened.emit(reward)"
        (take)="opened.emit(reward)"
      />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-4);
    }

    @media (width > 600px) {
      :host(.pairs) {
        grid-template-columns: 1fr 1fr;
      }
    }
  `,
})
export class RewardCardsComponent {
  readonly rewards = input.required<readonly Reward[]>();
  /** The signed-in customer's. */
  readonly points = input<UserPoints['pointsSystem'] | null>();
  /** There is a reward within reach: else the buttons that take one would only be in the way. */
  readonly hasTakeButtons = input(false, { transform: booleanAttribute });

  readonly opened = output<Reward>();
}
