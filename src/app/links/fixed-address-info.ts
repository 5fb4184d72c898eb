import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { fixedPointPicture } from '../../core/pictures';
import type { FixedPointAddress } from '../../core/records/delivery';
import { injectState } from '../../core/store/state';
import { LoginPopupsService } from '../../customer/sign-in/login-popups';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';

/** Shows the meeting point of a link, and asks whether orders should be delivered there. */
@Component({
  selector: 'app-fixed-address-info-popup',
  imports: [IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="fixed_address().name ?? ''">
      @if (picture(); as src) {
        <img [src]="src" alt="" />
      }
      @if (details().length) {
        <h3>{{ 'popups.fixed-address-info-popup.prefixed-delivery-info' | translate }}</h3>
        @for (detail of details(); track $index) {
          <p>
            @if (detail.label) {
              <strong>{{ detail.label | translate }}:</strong>
            }
            {{ detail.text }}
          </p>
        }
      }
      @if (fixed_address().coupon_description; as coupon) {
        <h3>{{ 'popups.fixed-address-info-popup.coupon-info' | translate }}</h3>
        <p>{{ coupon }}</p>
      }
      <ion-button slot="footer" [disabled]="!isVisitorKnown()" (click)="proceed()">
        {{ 'popups.fixed-address-info-popup.' + (isSignedIn() ? 'continue' : 'login') | translate }}
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    img {
      width: 100%;
      max-height: 240px;
      border-radius: var(--corner);
      object-fit: cover;
    }

    h3 {
      margin-block: var(--space-3) var(--space-1);
      font-size: var(--type-m);
    }

    p {
      margin-block: var(--space-1);
    }
  `,
})
export class FixedAddressInfoPopupComponent {
  readonly fixed_address = input.required<FixedPointAddress>();

  readonly popup = injectPopup<'accepted'>();
  private readonly state = injectState();
  private readonly loginPopups = inject(LoginPopupsService);
  protected readonly isSignedIn = computed(() => this.state.visitor() === 'customer');
  protected readonly isVisitorKnown = computed(() => this.state.visitor() !== 'unknown');

  protected readonly picture = computed(() => fixedPointPicture(this.state.group(), this.fixed_address()));

  protected readonly details = computed(() => {
    const { address, order_comments } = this.fixed_address();
    return [
      { text: address?.formatted_address },
      { label: 'popups.fixed-address-info-popup.address-comments', text: address?.comments },
      { label: 'popups.fixed-address-info-popup.comments', text: order_comments },
    ].filter(({ text }) => text);
  });

  protected proceed() {
    if (this.isSignedIn()) this.popup.close('accepted');
    else this.loginPopups.openLogin();
  }
}
