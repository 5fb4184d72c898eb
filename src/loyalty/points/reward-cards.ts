import { ChangeDetectionStrategy, Component, booleanAttribute, input, output } from '@angular/core';
import type { Reward, UserPoints } from '../../core/records/loyalty';
import { RewardCardComponent } from './reward-card';

/** Cards of several rewards. `opened` emits when a button on a card is tapped. */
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
        [hasTakeButton]="hasTakeButtons()"
        (detailsPressed)="opened.emit(reward)"
        (takePressed)="opened.emit(reward)"
      />
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 450px);
      gap: var(--space-4);
      justify-content: center;
    }

    @media (width > 600px) {
      :host {
        grid-template-columns: minmax(0, 350px);
      }

      :host(.pairs) {
        grid-template-columns: 1fr 1fr;
      }
    }
  `,
})
export class RewardCardsComponent {
  readonly rewards = input.required<readonly Reward[]>();
  /** Points of the signed-in customer; undefined for guests. */
  readonly points = input<UserPoints['pointsSystem'] | null>();
  /**
   * True if the customer can afford at least one reward. Otherwise, all buttons would be disabled, so none is shown.
   */
  readonly hasTakeButtons = input(false, { transform: booleanAttribute });

  readonly opened = output<Reward>();
}
