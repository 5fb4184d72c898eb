import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { LocalStorage } from '../../core/data/local-storage';
import type { LatestContestWinner } from '../../core/records/contest';
import { AnimationComponent } from '../../ui/animation';
import { injectPopup } from '../../ui/dialogs';
import { setPopupLabel } from '../../ui/popup-shell';

/** Popup that tells customers what they have won in a contest. */
@Component({
  selector: 'app-user-winner-modal',
  imports: [AnimationComponent, IonButton, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h2>{{ 'loyaltySystem.winner.you-have-won' | translate }}<br />{{ winner().gift }}</h2>
    <app-animation name="gift-opens" [width]="500" [speed]="1.2" />
    <ion-button color="secondary" size="large" (click)="close()">OKEY</ion-button>
  `,
  styles: `
    :host {
      display: grid;
      grid-template: auto 1fr auto / 1fr;
      gap: var(--space-4);
      justify-items: center;
      height: 100%;
      overflow: auto;
      padding: var(--space-8) var(--space-4);
      color: #fff;
      text-align: center;
    }

    app-animation {
      place-self: center;
      max-height: 60vh;
    }

    ion-button {
      justify-self: stretch;
      max-width: 500px;
      margin-inline: auto;
      width: 100%;
    }
  `,
})
export class UserWinnerModalComponent {
  readonly winner = input.required<LatestContestWinner>();

  readonly popup = injectPopup();
  private readonly localStorage = inject(LocalStorage);

  constructor() {
    setPopupLabel('loyaltySystem.winner.congratulations');
  }

  protected close() {
    this.localStorage.write('winnerModalSeen', Date.now());
    this.popup.close();
  }
}
