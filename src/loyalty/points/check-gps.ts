import { ChangeDetectionStrategy, Component, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { AnimationComponent } from '../../ui/animation';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { type Presence, injectPresence } from './presence';

/** Says why the customer does not count as being in the store, and measures again as often as they like. */
@Component({
  selector: 'app-check-gps-coupon-rule-modal',
  imports: [AnimationComponent, IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="popups.check-gps-coupon-rule-modal.title">
      <app-animation name="location-service-off" [width]="150" />
      <div role="status">
        <p>{{ found().message | translate }}</p>
        @if (found().distance; as distance) {
          <small>{{ 'popups.check-gps-coupon-rule-modal.distance-from-store' | translate }}: {{ distance }}m</small>
        }
      </div>
      <ion-button slot="footer" [disabled]="measuring()" (click)="tryAgain()">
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
  private readonly measure = injectPresence();
  protected readonly found = linkedSignal(() => this.presence());
  protected readonly measuring = signal(false);

  protected async tryAgain() {
    this.measuring.set(true);
    const found = await this.measure();
    this.measuring.set(false);
    if (found.message === 'success') this.popup.close('success');
    else this.found.set(found);
  }
}
