import { Injectable, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { Action } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { throttle } from 'es-toolkit';
import { Subject, filter, firstValueFrom, merge, timer } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import type { CouponCodeRequest } from '../../core/data/requests';
import type { CouponCodeResponse } from '../../core/data/responses';
import type { ApiResult } from '../../core/records/api-result';
import type { SocketRequest } from '../../core/records/channel';
import type { CouponCodeCheck } from '../../core/records/loyalty';
import { ClearAffiliateCouponCode, ClearBranchLinkData, ClearCouponRuleId } from '../../core/store/app';
import { ClearUser } from '../../core/store/auth';
import { recalculatePrice } from '../../core/store/cart';
import {
  SetFetchCouponsAgainTimestamp,
  SetQvCouponCheckRequestCompleted,
  SetShowPromoCouponsModalTimestamp,
  SetTriggerCouponRuleIdCheck,
  SetTriggerFetchReceiversCoupons,
} from '../../core/store/loyalty';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { Channel } from '../channel/channel';
import { CustomerLists } from '../lists/customer-lists';
import { couponInfoPopup } from '../popups';
import { LoginPopupsService } from '../sign-in/login-popups';

type CodeType = Exclude<CouponCodeCheck['type'], ''>;
type LinkCode = Pick<CouponCodeRequest, 'coupon_rule_id' | 'affiliate_coupon_code'>;

const requests: Record<CodeType, (code: string) => SocketRequest> = {
  coupon_rule_id: coupon_rule_id => ({ type: 'check_coupon_rule_id', coupon_rule_id }),
  affiliate_coupon_code: affiliate_coupon_code => ({ type: 'qv_users_affiliate_coupon_code', affiliate_coupon_code }),
  partner_coupon_id: partner_coupon_id => ({ type: 'qv_users_partner_coupon_code', partner_coupon_id }),
};

const none: CouponCodeCheck = { timestamp: null, coupon_code: null, type: '' };
const kinds = Object.keys(requests) as CodeType[];

const couponsAddress = (bookings: boolean) =>
  bookings ? '/reservationSystem/reservation-discount-coupons' : '/discount-coupons';

/** A coupon that the customer was promised, until the server has answered for it. */
interface Wanted {
  type: CodeType;
  code: string;
  sent?: boolean;
  /** The channel has closed before the answer came, and maybe before the news of the coupon, too. */
  unheard?: boolean;
}

const leading = { edges: ['leading'] as 'leading'[] };

/**
 * The way from a code to the customer's coupon: the server tells what it is, is asked for it, and reports it made.
 * A guest is asked to sign in between.
 */
@Injectable({ providedIn: 'root' })
export class CouponCodes {
  /** Checks the code of a link, and tells the customer or guest what comes of it. */
  readonly check = throttle((code: LinkCode) => void this.checkCode(code), 1500, leading);

  /** A typed code is being checked. */
  readonly checking = signal(false);

  /** Coupons made at once are loaded together, a little later. */
  private readonly refresh = throttle(() => void this.load(), 5000);
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly translateService = inject(TranslateService);
  private readonly channel = inject(Channel);
  private readonly logins = inject(LoginPopupsService);
  private readonly lists = inject(CustomerLists);
  private wanted: Wanted[] = [];
  /** The latest check of a link's code: responses to earlier ones are ignored. Undefined after a sign-out. */
  private lastCheck?: symbol;
  private readonly heard = new Subject<void>();
  /** Kinds of which a code was sent in the last five seconds. */
  private readonly resting = new Set<CodeType>();

  startListening() {
    this.state
      .watch(state => state.auth.user?.customer_id)
      .pipe(filter(Boolean))
      .subscribe(() => {
        const code = this.linkCode();
        if (code) this.check({ [code.type]: code.coupon_code });
      });
    this.state.each(SetTriggerCouponRuleIdCheck).subscribe(({ type, coupon_code: code }) => {
      if (!type || !code || this.wanted.some(one => one.type === type && one.code === code)) return;
      this.wanted.push({ type, code });
      this.request();
    });
    this.state.each(ClearUser).subscribe(() => {
      this.wanted = [];
      this.lastCheck = undefined;
    });
    // A code may have been accepted while the customer's channel was down, or the answer was lost with the old one.
    this.channel.opened.subscribe(() => {
      this.wanted = this.wanted.map(one => ({ ...one, sent: false, unheard: one.unheard || one.sent }));
      this.request();
    });
  }

  /** Asks for a code until a valid one is typed, and for the coupon that it stands for. */
  async enter(header = 'discount-coupons.coupon-code') {
    let accepted: CouponCodeResponse | undefined;
    const refuse = (reason: string) => this.dialogs.toast(reason);
    await this.dialogs.alert('discount-coupons.please-enter-your-coupon-code', {
      header,
      backdropDismiss: false,
      inputs: [{ name: 'code', type: 'text', placeholder: 'discount-coupons.write-here' }],
      buttons: [
        { text: 'popups.magic-login-confirmation.cancel', role: 'cancel' },
        {
          text: 'OK',
          role: 'confirm',
          handler: async ({ code }: { code: string }) => {
            if (code.trim()) accepted = await this.submit(code, refuse);
            else void refuse('discount-coupons.please-type-a-coupon-code');
            return !!accepted;
          },
        },
      ],
    });
    if (accepted) await this.tellAccepted(accepted);
  }

  /**
   * Has a typed code checked, tells what comes of it and asks for its coupon; for a guest that waits until somebody has
   * signed in. Answers whether the code was accepted.
   */
  async redeem(typed: string, refuse: (reason: string) => unknown): Promise<boolean> {
    const accepted = await this.submit(typed, refuse);
    if (accepted) void this.tellAccepted(accepted);
    return !!accepted;
  }

  private async submit(typed: string, refuse: (reason: string) => unknown): Promise<CouponCodeResponse | undefined> {
    if (this.checking()) return undefined;
    this.checking.set(true);
    const customer = this.state.user();
    const answer = await this.data
      .checkCouponCode({
        coupon_code: typed.trim().toUpperCase(),
        group: this.state.group()?.group ?? '',
        store_id: this.state.currentStore()?.store_id,
        mobile: customer?.mobile ?? null,
      })
      .catch(() => null);
    this.checking.set(false);
    // The answer belongs to the customer who typed the code.
    if (customer && customer.customer_id !== this.state.user()?.customer_id) return undefined;
    if (!answer) refuse('errorMessages.problem_reaching_server');
    else if (!answer.success) refuse(this.dialogs.errorText(answer));
    if (!answer?.success) return undefined;

    const data = answer.data ?? {};
    const type = (['affiliate_coupon_code', 'coupon_rule_id', 'partner_coupon_id'] as const).find(kind => data[kind]);
    if (type) this.askForCoupon({ type, coupon_code: data[type]! });
    return { ...answer, data };
  }

  /** After a sign-in, the code of the link that led to it is asked for. */
  requestLinked() {
    const code = this.linkCode();
    const checked = this.state.now(state => state.customerCoupons.couponIdCheckRequestCompleted);
    if (code && checked) this.askForCoupon(code);
  }

  answered(type: 'coupon_rule_id' | 'affiliate_coupon_code') {
    const forget = { coupon_rule_id: ClearCouponRuleId, affiliate_coupon_code: ClearAffiliateCouponCode };
    // The server answers in the order of the questions, so the first one sent is meant.
    const done = this.wanted.find(one => one.type === type && one.sent);
    this.wanted = this.wanted.filter(one => one !== done);
    this.heard.next();
    this.state.dispatch(new forget[type](), new SetTriggerCouponRuleIdCheck(none));
    if (done?.unheard) this.created();
  }

  /** Whatever the page shows of coupons is loaded anew. */
  created() {
    const now = `${Date.now()}`;
    const ask = (action: Action) => () => this.state.dispatch(action);
    const pages: [name: string, reload: () => void][] = [
      ['cart', ask(recalculatePrice())],
      ['reservation-catalog', ask(recalculatePrice())],
      ['discount-coupons', this.refresh],
      ['loyaltySystem', this.refresh],
      ['loyalty-system', this.refresh],
      ['affiliate', ask(new SetTriggerFetchReceiversCoupons(now))],
      ['kiosk', ask(new SetFetchCouponsAgainTimestamp(now))],
      ['catalog', ask(new SetShowPromoCouponsModalTimestamp(now))],
    ];
    pages.find(([name]) => this.router.url.includes(name))?.[1]();
  }

  used() {
    if (/loyaltySystem|loyalty-system/.test(this.router.url)) this.refresh();
  }

  private linkCode() {
    const { coupon_rule_id, affiliate_coupon_code } = this.state.now(state => state.branchLinkData);
    if (coupon_rule_id) return { type: 'coupon_rule_id', coupon_code: coupon_rule_id } as const;
    if (affiliate_coupon_code) return { type: 'affiliate_coupon_code', coupon_code: affiliate_coupon_code } as const;
    return undefined;
  }

  private async checkCode(code: LinkCode) {
    const { group = '' } = this.state.group() ?? {};
    const check = (this.lastCheck = Symbol());
    // The connection may already be back when the request times out.
    const reconnected = firstValueFrom(this.channel.opened);
    const answer = await this.data
      .checkCouponCode({ ...code, group, mobile: this.state.user()?.mobile })
      .catch(() => null);
    if (!answer) {
      // Otherwise opening the same link again would do nothing.
      this.state.dispatch(new ClearBranchLinkData());
      await reconnected;
      if (check === this.lastCheck) void this.checkCode(code);
      return;
    }
    if (check !== this.lastCheck) return;
    const guest = !this.state.user();
    if (!guest) this.state.dispatch(new SetQvCouponCheckRequestCompleted(true));
    if (!answer.success) {
      this.wanted = this.wanted.filter(one => !Object.values(code).includes(one.code));
      this.state.dispatch(
        new ClearCouponRuleId(),
        new ClearAffiliateCouponCode(),
        new SetTriggerCouponRuleIdCheck(none),
      );
      const comments = answer.comments || 'errorMessages.an-error-occurred';
      return void this.dialogs.alertError({ ...answer, comments });
    }

    const [type, coupon_code] = Object.entries(code)[0] as [CodeType, string];
    // For a guest, the coupon is made once somebody has signed in.
    this.askForCoupon({ type, coupon_code });
    const friend = answer.owner_of_code?.affiliate_coupon_code;
    const told = answer.comment_id || answer.comments ? [this.dialogs.errorText(answer)] : [];
    const next = guest ? 'please-connect-to-get-the-promo' : 'wait-a-minute-for-your-coupon-to-be-created';
    const left = await this.dialogs.open(couponInfoPopup, {
      submessage:
        answer.coupon_rule_description ||
        (friend && guest ? this.translateService.instant('affiliate.code-of-friend', { code: friend }) : friend),
      message: [...told, next].map(text => this.translateService.instant(text)).join(' '),
      guest,
    });
    if (left !== 'ok') return;
    if (guest) this.logins.askLogin();
    else void this.router.navigateByUrl(couponsAddress(this.state.isBookingApp()), { replaceUrl: true });
  }

  private askForCoupon(code: Pick<CouponCodeCheck, 'coupon_code' | 'type'>) {
    this.state.dispatch(new SetTriggerCouponRuleIdCheck({ ...code, timestamp: Date.now() }));
  }

  /** The coupon is on its way, or waits for a sign-in. */
  private async tellAccepted({ data = {}, ...answer }: CouponCodeResponse & ApiResult) {
    const say = (text: string): string => this.translateService.instant(text);
    const told = answer.comment_id || answer.comments ? [this.dialogs.errorText(answer)] : [];
    const guest = !this.state.user();
    const ready = !guest && (await this.comesAtOnce(data.affiliate_coupon_code || data.coupon_rule_id));
    const later = guest ? 'please-connect-to-get-the-promo' : 'wait-a-minute-for-your-coupon-to-be-created';
    const message = [...told, ready ? 'coupon_created' : later].map(say).join(' ');
    const look = { id: 'coupon-code-accepted', header: 'information' };
    if (guest) {
      if (await this.dialogs.confirm(message, { ...look, yes: 'homepage.magic-login' })) this.logins.askLogin();
      return;
    }
    const owner = data.firstName && `${say('discount-coupons.valid-code-from')} ${data.firstName}`;
    await this.dialogs.alert(message, { ...look, subHeader: data.coupon_rule_description || owner });
  }

  /** Mostly it does, and the customer isn't told to wait. For a partner's code there is no answer. */
  private async comesAtOnce(code: string | undefined): Promise<boolean> {
    const isWanted = () => this.wanted.some(one => one.code === code);
    if (!code) return false;
    if (isWanted()) {
      this.checking.set(true);
      await firstValueFrom(merge(this.heard, timer(3000)));
      this.checking.set(false);
    }
    return !isWanted();
  }

  /** One code of a kind in five seconds; the next one follows then. */
  private request() {
    for (const type of kinds) {
      const next = this.wanted.find(one => one.type === type && !one.sent);
      if (!next || this.resting.has(type) || !this.channel.sendNow('customer', requests[type](next.code))) continue;
      next.sent = true;
      this.resting.add(type);
      setTimeout(() => {
        this.resting.delete(type);
        this.request();
      }, 5000);
      // A partner's code gets no answer, so it would be asked for again and again.
      if (type !== 'partner_coupon_id') continue;
      this.wanted = this.wanted.filter(one => one !== next);
      this.state.dispatch(new SetTriggerCouponRuleIdCheck(none));
    }
  }

  private async load() {
    if ((await this.lists.loadCoupons()) === null) void this.dialogs.alertUnreachable();
  }
}
