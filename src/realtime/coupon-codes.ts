import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Action } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { throttle } from 'es-toolkit';
import { filter, merge } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import type { CouponCodeRequest } from '../core/data/requests';
import type { SocketRequest } from '../core/records/channel';
import type { CouponCodeCheck } from '../core/records/loyalty';
import { ClearAffiliateCouponCode, ClearBranchLinkData, ClearCouponRuleId } from '../core/store/app';
import { DisableFinalPriceSetTriggerFinalPriceTimestamp } from '../core/store/cart';
import {
  SetCustomerAllCoupons,
  SetFetchCouponsAgainTimestamp,
  SetQvCouponCheckRequestCompleted,
  SetShowPromoCouponsModalTimestamp,
  SetTriggerCouponRuleIdCheck,
  SetTriggerFetchReceiversCoupons,
} from '../core/store/loyalty';
import { injectState } from '../core/store/state';
import { injectDialogs } from '../ui/dialogs';
import { Channel } from './channel';
import { LoginPopupsService } from './login-popups';
import { couponInfo } from './popups';

type CodeType = Exclude<CouponCodeCheck['type'], ''>;
type LinkCode = Pick<CouponCodeRequest, 'coupon_rule_id' | 'affiliate_coupon_code'>;

const requests: Record<CodeType, (code: string) => SocketRequest> = {
  coupon_rule_id: coupon_rule_id => ({ type: 'check_coupon_rule_id', coupon_rule_id }),
  affiliate_coupon_code: affiliate_coupon_code => ({ type: 'qv_users_affiliate_coupon_code', affiliate_coupon_code }),
  partner_coupon_id: partner_coupon_id => ({ type: 'qv_users_partner_coupon_code', partner_coupon_id }),
};

const none: CouponCodeCheck = { timestamp: null, coupon_code: null, type: '' };
const leading = { edges: ['leading'] as 'leading'[] };

/**
 * The way from a code to the customer's coupon: the server tells what it is, is asked for it, and reports it made.
 * A guest is asked to sign in between.
 */
@Injectable({ providedIn: 'root' })
export class CouponCodes {
  /** Checks the code of a link, and tells whoever is there what comes of it. */
  readonly check = throttle((code: LinkCode) => void this.checkCode(code), 1500, leading);

  private readonly refresh = throttle(() => void this.load(), 5000, leading);
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly texts = inject(TranslateService);
  private readonly channel = inject(Channel);
  private readonly logins = inject(LoginPopupsService);
  private readonly requested: Partial<Record<CodeType, number>> = {};

  follow() {
    this.state
      .watch(state => state.auth.user?.customer_id)
      .pipe(filter(Boolean))
      .subscribe(() => {
        const code = this.linkCode();
        if (code) this.check({ [code.type]: code.coupon_code });
      });
    // A code may have been accepted while the customer's channel was down.
    const wanted = this.state.watch(state => state.customerCoupons.triggerCouponCodeCheckObject);
    merge(wanted, this.channel.opened).subscribe(() => this.request());
  }

  /** After a sign-in, the code of the link that led to it is asked for. */
  requestLinked() {
    const code = this.linkCode();
    const checked = this.state.now(state => state.customerCoupons.couponIdCheckRequestCompleted);
    if (code && checked) this.want(code);
  }

  answered(type: 'coupon_rule_id' | 'affiliate_coupon_code') {
    const forget = { coupon_rule_id: ClearCouponRuleId, affiliate_coupon_code: ClearAffiliateCouponCode };
    this.state.dispatch(new forget[type](), new SetTriggerCouponRuleIdCheck(none));
  }

  /** Whatever the page shows of coupons is loaded anew. */
  created() {
    const now = `${Date.now()}`;
    const ask = (action: Action) => () => this.state.dispatch(action);
    const pages: [name: string, reload: () => void][] = [
      ['cart', ask(new DisableFinalPriceSetTriggerFinalPriceTimestamp(now))],
      ['discount-coupons', this.refresh],
      ['loyaltySystem', this.refresh],
      ['affiliate', ask(new SetTriggerFetchReceiversCoupons(now))],
      ['kiosk', ask(new SetFetchCouponsAgainTimestamp(now))],
      ['catalog', ask(new SetShowPromoCouponsModalTimestamp(now))],
    ];
    pages.find(([name]) => this.router.url.includes(name))?.[1]();
  }

  used() {
    if (this.router.url.includes('loyaltySystem')) this.refresh();
  }

  private linkCode() {
    const { coupon_rule_id, affiliate_coupon_code } = this.state.now(state => state.branchLinkData);
    if (coupon_rule_id) return { type: 'coupon_rule_id', coupon_code: coupon_rule_id } as const;
    if (affiliate_coupon_code) return { type: 'affiliate_coupon_code', coupon_code: affiliate_coupon_code } as const;
    return undefined;
  }

  private async checkCode(code: LinkCode) {
    const { group = '' } = this.state.group() ?? {};
    const answer = await this.data
      .qvCheckCouponCode({ ...code, group, mobile: this.state.user()?.mobile })
      .catch(() => null);
    // Forgotten, the link may be followed once more.
    if (!answer) return this.state.dispatch(new ClearBranchLinkData());
    const guest = !this.state.user();
    if (!guest) this.state.dispatch(new SetQvCouponCheckRequestCompleted(true));
    if (!answer.success) {
      this.state.dispatch(
        new ClearCouponRuleId(),
        new ClearAffiliateCouponCode(),
        new SetTriggerCouponRuleIdCheck(none),
      );
      const comments = answer.comments || 'errorMessages.an-error-occurred';
      return void this.dialogs.refusal({ ...answer, comments });
    }

    const [type, coupon_code] = Object.entries(code)[0] as [CodeType, string];
    // For a guest, the coupon is made once somebody has signed in.
    this.want({ type, coupon_code });
    const friend = answer.owner_of_code?.affiliate_coupon_code;
    const told = answer.comment_id || answer.comments ? [this.dialogs.reason(answer)] : [];
    const next = guest ? 'please-connect-to-get-the-promo' : 'wait-a-minute-for-your-coupon-to-be-created';
    const left = await this.dialogs.open(couponInfo, {
      title: 'information',
      submessage: answer.coupon_rule_description || (guest ? `Κωδικός πρόσκλησης: ${friend}` : friend),
      message: [...told, next].map(text => this.texts.instant(text)).join(' '),
      closeModalButton: true,
      ok_button: { text: guest ? 'homepage.magic-login' : 'cart.cart-components.cart-active-coupons.my-coupons' },
      login_lottie: guest,
      coupon_lottie: !guest,
    });
    if (left !== 'ok') return;
    if (guest) this.logins.askLogin();
    else void this.router.navigateByUrl('/discount-coupons', { replaceUrl: true });
  }

  private want(code: Pick<CouponCodeCheck, 'coupon_code' | 'type'>) {
    this.state.dispatch(new SetTriggerCouponRuleIdCheck({ ...code, timestamp: Date.now() }));
  }

  /** One code of a kind in five seconds; the others are dropped. */
  private request() {
    const { coupon_code, type } = this.state.now(state => state.customerCoupons.triggerCouponCodeCheckObject) ?? none;
    if (!coupon_code || !type || Date.now() - (this.requested[type] ?? 0) < 5000) return;
    if (!this.channel.sendNow('customer', requests[type](coupon_code))) return;
    this.requested[type] = Date.now();
    // Nobody answers for a partner's code, so it would be asked for again and again.
    if (type === 'partner_coupon_id') this.state.dispatch(new SetTriggerCouponRuleIdCheck(none));
  }

  private async load() {
    try {
      const answer = await this.data.getCustomerCoupons({
        generate_kiosk_passwords: null,
        fetchAlsoKioskCoupons: null,
      });
      // The customer may have signed out meanwhile.
      if (answer.success && this.state.user()) this.state.dispatch(new SetCustomerAllCoupons(answer.coupons));
    } catch {
      void this.dialogs.unreachable();
    }
  }
}
