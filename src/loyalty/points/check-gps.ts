import { ChangeDetectionStrategy, Component, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { AnimationComponent } from '../../ui/animation';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { type Presence, injectPresenceCheck } from './presence';

/** Explains why the customer doesn't count as being in the store, with a button to check the position again. */
@Component({
  selector: 'app-check-gps-coupon-rule-modal',
  imports: [AnimationComponent, IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="popups.check-gps-coupon-rule-modal.title">
      <app-animation name="location-service-off" [width]="150" />
      <div role="status">
        <p>{{ result().message | translate }}</p>
        @if (result().distance; as distance) {
          <small>{{ 'popups.check-gps-coupon-rule-modal.distance-from-store' | translate }}: {{ distance }}m</small>
        }
      </div>
      <ion-button slot="footer" [disabled]="isMeasuring()" (click)="tryAgain()">
        {{ 'popups.check-gps-coupon-rule-modal.locate-again' | translate }}
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    div {
      font-weight: 600;
      text-align: center;
    }
  `,
})
export class CheckGpsCouponRuleModalComponent {
  readonly presence = input.required<Presence>();

  readonly popup = injectPopup<'success'>();
  private readonly checkPresence = injectPresenceCheck();
  protected readonly result = linkedSignal(() => this.presence());
  protected readonly isMeasuring = signal(false);

  protected async tryAgain() {
    this.isMeasuring.set(true);
    const result = await this.checkPresence();
    this.isMeasuring.set(false);
    if (result.message === 'success') this.popup.close('success');
    else this.result.set(result);
  }
}
