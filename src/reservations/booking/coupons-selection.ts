import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { map, timer } from 'rxjs';
import { CouponChoiceComponent } from '../../cart/coupons/coupon-choice';
import { selectOwnCoupons } from '../../checkout/coupons/coupon-problem';
import { recalculatePrice } from '../../core/store/cart';
import { injectState } from '../../core/store/state';
import { isForOnlineOrders } from '../../loyalty/coupons/coupon-facts';
import { injectPopup } from '../../ui/dialogs';
import { LoaderComponent } from '../../ui/loader';
import { PopupShellComponent } from '../../ui/popup-shell';

/** Popup with the customer's coupons, to choose one before choosing a service. */
@Component({
  selector: 'app-reservation-coupons-selection-modal',
  imports: [CouponChoiceComponent, IonButton, LoaderComponent, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell back title="reservation-app.your-active-coupons">
      @if (loading()) {
        <app-loader />
      } @else {
        <app-coupon-choice [coupons]="coupons()" />
      }
      <ion-button slot="footer" shape="round" (click)="popup.close()">{{ 'continue' | translate }}</ion-button>
    </app-popup-shell>
  `,
  styles: `
    app-coupon-choice,
    ion-button {
      width: min(100%, 700px);
      margin: auto;
    }
  `,
})
export class ReservationCouponsSelectionModalComponent {
  readonly popup = injectPopup();
  private readonly state = injectState();

  private readonly ownCoupons = this.state.select(selectOwnCoupons);
  protected readonly coupons = computed(() => this.ownCoupons().filter(isForOnlineOrders));
  /**
   * True for the first 1.2 seconds. During this time, the server checks the coupons again, since the loaded ones may be
   * outdated.
   */
  protected readonly loading = toSignal(timer(1200).pipe(map(() => false)), { initialValue: true });

  constructor() {
    this.state.dispatch(recalculatePrice());
  }
}
