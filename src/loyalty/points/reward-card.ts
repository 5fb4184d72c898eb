import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { promoPicture } from '../../core/pictures';
import type { Reward, UserPoints } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { isReached } from '../../customer/lists/reward-progress';
import { IconComponent } from '../../ui/icon';
import { PictureComponent } from '../../ui/picture';
import { Spinner } from '../../ui/spinner';
import { PointsWordPipe } from '../../ui/texts/points-word';
import { RewardBarComponent } from './reward-bar';

/** Card of a reward with its price in points and the customer's progress. */
@Component({
  selector: 'app-reward-card',
  imports: [IconComponent, IonButton, PictureComponent, RewardBarComponent, Spinner, PointsWordPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (picture(); as src) {
      <app-picture ratio="16 / 9" fallback="assets/icons/gift.svg" [src]="src" />
    }
    @if (hasDetailsButton()) {
      <button
        type="button"
        class="icon-button"
        attr.aria-label="{{ 'information' | translate }}: {{ reward().title }}"
        (click)="detailsPressed.emit()"
      >
        <app-icon src="assets/icons/info.svg" />
      </button>
    }
    <h3>
      {{ reward().title }}
      @if (reward().points; as points) {
        - {{ points }} {{ points | pointsWord: 'points.rewards.points' | translate }}
      }
    </h3>
    <ng-content />
    @if (points()?.pending; as pending) {
      <p>{{ pending }} {{ 'points.rewards.points-pending' | translate }}</p>
    }
    <app-reward-bar [reward]="reward()" [activePoints]="points()?.active" />
    @if (hasTakeButton()) {
      <ion-button size="small" [disabled]="!isRewardReached() || busy()" (click)="takePressed.emit()">
        @if (busy()) {
          <ion-spinner />
        } @else {
          {{ 'homepage.point-system.get-the-coupon' | translate }}
        }
      </ion-button>
    }
  `,
  styles: `
    :host {
      display: flex;
      position: relative;
      flex-direction: column;
      gap: var(--space-2);
      align-items: center;
      padding: var(--space-3);
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);
      text-align: center;
    }

    app-picture {
      width: 100%;
    }

    .icon-button {
      position: absolute;
      top: var(--space-1);
      left: var(--space-1);
    }

    app-picture + .icon-button {
      top: var(--space-4);
      left: var(--space-4);
      background: color-mix(in srgb, var(--surface) 85%, transparent);
    }

    h3 {
      font-size: var(--type-s);
    }

    /* Keeps the title clear of the info button in the corner. */
    .icon-button:first-child + h3 {
      min-height: 44px;
      padding-inline: 40px;
      align-content: center;
    }

    p {
      color: var(--text-soft);
      font-size: var(--type-xs);
    }

    /* Aligns the progress bars of neighbouring cards. */
    app-reward-bar {
      margin-top: auto;
    }
  `,
})
export class RewardCardComponent {
  readonly reward = input.required<Reward>();
  /** Points of the signed-in customer; undefined for guests, who see no progress. */
  readonly points = input<UserPoints['pointsSystem'] | null>();
  /** Shows the button that takes the reward; it is disabled until the customer has enough points. */
  readonly hasTakeButton = input(false, { transform: booleanAttribute });
  readonly hasDetailsButton = input(true, { transform: booleanAttribute });
  readonly busy = input(false, { transform: booleanAttribute });

  readonly detailsPressed = output();
  readonly takePressed = output();

  private readonly group = injectState().group;
  protected readonly picture = computed(() => promoPicture(this.group(), 'rewards', this.reward().image));
  protected readonly isRewardReached = computed(() => isReached(this.reward(), this.points()?.active));
}
