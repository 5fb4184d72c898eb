import { ChangeDetectionStrategy, Component, type Signal, computed, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { skip } from 'rxjs';
import type { Coupon } from '../../core/records/loyalty';
import { SetFetchCouponsAgainTimestamp } from '../../core/store/loyalty';
import { injectState } from '../../core/store/state';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { couponBenefits } from '../coupons/coupon-facts';
import { injectCouponStoreName } from '../coupons/coupon-store';
import { KioskCodeComponent } from './kiosk-code';

/** Popup with a coupon's code, for the kiosk to scan. */
@Component({
  selector: 'app-kiosk-coupon-qr-display-modal',
  imports: [KioskCodeComponent, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="kiosk-page.kiosk-coupon-qr-display-modal.title">
      <p>
        {{
          'kiosk-page.kiosk-coupon-qr-display-modal.scan-the-above-qr-in-kiosk-device-to-enable-the-coupon' | translate
        }}
      </p>
      <h3>
        {{ coupon().description }}
        @for (text of benefits(); track text) {
          <b>{{ text | translate }}</b>
        }
      </h3>
      <app-kiosk-code
        [code]="latestCoupon().kiosk_one_time_password"
        [validUntil]="latestCoupon().kiosk_expiration_timestamp"
        (renew)="renewCodes()"
      />
      @if (storeName(); as name) {
        <p>
          {{ 'discount-coupons.coupons-item.valid-to-store' | translate }} <b>{{ name }}</b>
        </p>
      }
    </app-popup-shell>
  `,
  styles: `
    p,
    h3 {
      margin-bottom: var(--space-3);
      text-align: center;
    }

    h3 b {
      color: var(--ion-color-danger);
    }

    app-kiosk-code + p {
      margin: var(--space-3) 0 0;
    }
  `,
})
export class KioskCouponQrDisplayModalComponent {
  readonly coupon = input.required<Coupon>();
  /**
   * List that contains the coupon. Each time the list loads, all coupons get new codes and the former codes become
   * invalid. The popup therefore shows the code from this list, not from `coupon`.
   */
  readonly listedCoupons = input.required<Signal<readonly Coupon[] | null | undefined>>();

  readonly popup = injectPopup();
  private readonly state = injectState();
  protected readonly latestCoupon = linkedSignal<Coupon | undefined, Coupon>({
    source: () => this.listedCoupons()()?.find(({ timestamp }) => timestamp === this.coupon().timestamp),
    computation: (listedCoupon, previous) => listedCoupon ?? previous?.value ?? this.coupon(),
  });
  protected readonly benefits = computed(() => couponBenefits(this.coupon()));
  protected readonly storeName = injectCouponStoreName(this.coupon);

  constructor() {
    // Closes the popup when the customer signs out, because anybody who sees the code can use it.
    this.state
      .watch(({ auth }) => auth.user?.customer_id)
      .pipe(skip(1))
      .subscribe(() => this.popup.close());
  }

  /** Tells the page below this popup to reload its coupons. The server then gives them new codes. */
  protected renewCodes() {
    this.state.dispatch(new SetFetchCouponsAgainTimestamp(`${Date.now()}`));
    this.popup.close();
  }
}
