import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import {
  couponProblem,
  selectCouponOrder,
  selectHasDiscount,
  selectOwnCoupons,
} from '../../checkout/coupons/coupon-problem';
import { tickCoupon } from '../../checkout/coupons/tick-coupon';
import type { Coupon } from '../../core/records/loyalty';
import { ClearUser } from '../../core/store/auth';
import { injectState } from '../../core/store/state';
import { CouponCodes } from '../../customer/coupon-codes/coupon-codes';
import { injectMessageVisitor } from '../../ordering/info-messages/info-message-board';
import { InfoMessageCardComponent } from '../../ordering/info-messages/info-message-card';
import { messagesForVisitor, messagesForPage } from '../../ordering/info-messages/info-messages';
import { injectClock } from '../../ui/dates/clock';
import { injectDialogs } from '../../ui/dialogs';
import { injectDraft } from '../../ui/draft';
import { IconComponent } from '../../ui/icon';
import { Spinner } from '../../ui/spinner';
import { injectGroupText } from '../../ui/texts/group-text';

/** Field for a coupon code. The new coupon arrives with the next price response. */
@Component({
  selector: 'app-add-coupon-code',
  imports: [IconComponent, InfoMessageCardComponent, IonButton, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (friendsText(); as text) {
      <button type="button" class="friends" (click)="openPage('affiliate')">
        <span>
          {{ 'affiliate.bring-your-friends' | translate }}! <b>{{ text }}</b>
        </span>
        <app-icon src="assets/icons/info.svg" />
      </button>
    }
    <div class="code">
      <label>
        <b>{{ 'cart.cart-components.add-coupon-code.title' | translate }}</b>
        <input
          autocomplete="off"
          autocapitalize="characters"
          spellcheck="false"
          enterkeyhint="done"
          [placeholder]="'cart.cart-components.add-coupon-code.write-here-coupon-code' | translate"
          [value]="couponCode()"
          (input)="draft.write($any($event.target).value)"
          (keydown.enter)="redeem()"
        />
      </label>
      <ion-button
        [fill]="couponCode() ? 'solid' : 'clear'"
        [disabled]="codes.isBusyWithTypedCode() || !couponCode().trim()"
        [attr.aria-label]="'discount-coupons.add-coupon' | translate"
        (click)="redeem()"
      >
        @if (codes.isBusyWithTypedCode()) {
          <ion-spinner slot="icon-only" />
        } @else {
          <app-icon slot="icon-only" src="assets/icons/plus.svg" />
        }
      </ion-button>
    </div>
    @if (message(); as message) {
      <app-info-message [message]="message" />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
    }

    .friends {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      justify-content: space-between;
      min-height: 44px;
      padding: 0;
      border: 0;
      background: none;
      color: var(--accent-text);
      text-align: start;
      cursor: pointer;
    }

    .code {
      display: flex;
      gap: var(--space-2);
      align-items: end;
    }

    label {
      display: grid;
      flex: 1;
      gap: var(--space-3);
      min-width: 0;
      font-size: var(--type-m);
    }

    input {
      min-width: 0;
      height: 48px;
      padding: 0 var(--space-3);
      border: 1px solid color-mix(in srgb, var(--text) 50%, var(--page));
      border-radius: var(--corner);
      background: none;
      color: var(--text);
      font: inherit;
      font-size: 1rem;
    }

    ion-button {
      font-size: 24px;
    }

    input:not(:placeholder-shown) {
      text-transform: uppercase;
    }
  `,
})
export class AddCouponCodeComponent {
  protected readonly codes = inject(CouponCodes);
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly groupText = injectGroupText();

  protected readonly draft = injectDraft<string>(() => 'coupon code');
  protected readonly couponCode = computed(() => this.draft.value() ?? '');
  protected readonly friendsText = computed(() => {
    const { affiliateActive, affiliateSideMenuTitle } = this.state.group() ?? {};
    return affiliateActive && this.groupText(affiliateSideMenuTitle);
  });
  private readonly visitor = injectMessageVisitor();
  private readonly now = injectClock();
  protected readonly message = computed(() => {
    const messages = messagesForPage('cart', this.state.group(), this.state.currentStore(), this.now());
    return messagesForVisitor(messages, this.visitor()).find(
      ({ view_type, cartPosition }) => view_type?.includes('inline') && cartPosition === 'add_coupon_code_component',
    );
  });

  /**
   * Time when the customer has redeemed a code, and the coupons that they had before. `null` once the coupon for the
   * code has arrived.
   */
  private pendingRedemption: { startedAt: number; earlierCoupons: readonly Coupon[] | null } | null = null;

  constructor() {
    this.state.watch(selectOwnCoupons).subscribe(coupons => {
      const newCoupon = coupons.find(coupon => this.isFromCode(coupon));
      if (newCoupon) this.tickIfUsable(newCoupon);
    });
    this.state.each(ClearUser).subscribe(() => (this.pendingRedemption = null));
  }

  /** Redeems the typed code. If the code is refused, it stays in the field, so that the customer can correct it. */
  protected async redeem() {
    const code = this.couponCode();
    if (!code.trim() || this.codes.isBusyWithTypedCode()) return;
    const earlierCoupons = this.state.now(
      ({ auth, cartActiveCoupons }) => auth.user && cartActiveCoupons.activeCoupons,
    );
    this.pendingRedemption = { startedAt: Date.now(), earlierCoupons };
    const showReason = (reason: string) => this.dialogs.alert(reason, { header: 'information' });
    if (!(await this.codes.redeem(code, showReason))) this.pendingRedemption = null;
    else if (this.couponCode() === code) this.draft.drop();
  }

  /**
   * Returns whether the customer got the coupon for the redeemed code. This is true if they did not have the coupon
   * before. If a guest redeemed the code and then signed in, their earlier coupons are unknown. A coupon then counts if
   * it was created after the code was redeemed, with an hour of tolerance for the device's clock.
   */
  private isFromCode({ timestamp }: Coupon): boolean {
    if (!this.pendingRedemption) return false;
    const { startedAt, earlierCoupons } = this.pendingRedemption;
    return earlierCoupons
      ? !earlierCoupons.some(coupon => coupon.timestamp === timestamp)
      : Number(timestamp) >= startedAt - 60 * 60_000;
  }

  /** Ticks the new coupon if the order can use it and has no other discount. */
  private tickIfUsable(coupon: Coupon) {
    this.pendingRedemption = null;
    const appState = this.state.now(appState => appState);
    if (selectHasDiscount(appState)) return;
    if (couponProblem(coupon, selectCouponOrder(appState))) return;
    this.state.dispatch(...tickCoupon(coupon, true)(appState));
  }

  protected openPage(page: string) {
    void this.router.navigateByUrl(`/${page}`, { replaceUrl: true });
  }
}
