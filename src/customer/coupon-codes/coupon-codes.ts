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

const requestByType: Record<CodeType, (code: string) => SocketRequest> = {
  coupon_rule_id: coupon_rule_id => ({ type: 'check_coupon_rule_id', coupon_rule_id }),
  affiliate_coupon_code: affiliate_coupon_code => ({ type: 'qv_users_affiliate_coupon_code', affiliate_coupon_code }),
  partner_coupon_id: partner_coupon_id => ({ type: 'qv_users_partner_coupon_code', partner_coupon_id }),
};

const noCode: CouponCodeCheck = { timestamp: null, coupon_code: null, type: '' };
const codeTypes = Object.keys(requestByType) as CodeType[];

/** Coupon code that the server hasn't confirmed yet. */
interface PendingCode {
  type: CodeType;
  code: string;
  isSent?: boolean;
  /** True if the channel closed before the confirmation arrived. The event `coupon-created` may then be lost, too. */
  mayHaveMissedCoupon?: boolean;
}

const leadingEdgeOnly = { edges: ['leading'] as 'leading'[] };

/**
 * Turns coupon codes into coupons, whether the code was typed or comes from a link. Checks the code first, then
 * requests the coupon through the customer's WebSocket. Guests have to sign in between the two steps.
 */
@Injectable({ providedIn: 'root' })
export class CouponCodes {
  /** Checks the code of a link and shows the result. */
  readonly checkLink = throttle((linkCode: LinkCode) => void this.runLinkCheck(linkCode), 1500, leadingEdgeOnly);

  /** True while a typed code is being checked or its coupon is being created. */
  readonly isBusyWithTypedCode = signal(false);

  /** Reloads the coupons. Throttled, because several coupons may be created at once. */
  private readonly reloadCoupons = throttle(() => void this.loadCoupons(), 5000);
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly translateService = inject(TranslateService);
  private readonly channel = inject(Channel);
  private readonly loginPopups = inject(LoginPopupsService);
  private readonly customerLists = inject(CustomerLists);
  private pendingCodes: PendingCode[] = [];
  /**
   * Identifies the latest check of a link's code, so that responses to earlier checks are ignored. Undefined after a
   * sign-out.
   */
  private lastCheck?: symbol;
  private readonly codeConfirmed = new Subject<void>();
  /** Types of codes that have to wait, because a code of the same type was sent less than five seconds ago. */
  private readonly throttledTypes = new Set<CodeType>();

  startListening() {
    this.state
      .watch(state => state.auth.user?.customer_id)
      .pipe(filter(Boolean))
      .subscribe(() => {
        const code = this.linkCode();
        if (code) this.checkLink({ [code.type]: code.coupon_code });
      });
    this.state.each(SetTriggerCouponRuleIdCheck).subscribe(({ type, coupon_code: code }) => {
      if (!type || !code || this.pendingCodes.some(pending => pending.type === type && pending.code === code)) return;
      this.pendingCodes.push({ type, code });
      this.sendPendingCodes();
    });
    this.state.each(ClearUser).subscribe(() => {
      this.pendingCodes = [];
      this.lastCheck = undefined;
    });
    // Sends all pending codes, even those that were sent before, because their confirmation may have been lost.
    this.channel.opened.subscribe(() => {
      this.pendingCodes = this.pendingCodes.map(pending => ({
        ...pending,
        isSent: false,
        mayHaveMissedCoupon: pending.mayHaveMissedCoupon || pending.isSent,
      }));
      this.sendPendingCodes();
    });
  }

  /** Prompts for a code until a valid one is typed, and requests its coupon. */
  async promptForCode(header = 'discount-coupons.coupon-code') {
    let validCode: CouponCodeResponse | undefined;
    const showError = (reason: string) => this.dialogs.toast(reason);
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
            if (code.trim()) validCode = await this.submit(code, showError);
            else void showError('discount-coupons.please-type-a-coupon-code');
            return !!validCode;
          },
        },
      ],
    });
    if (validCode) await this.showSuccess(validCode);
  }

  /**
   * Checks a typed code, shows the result and requests the coupon. Guests get the coupon after they sign in. Resolves
   * with true if the code is valid.
   */
  async redeem(typedCode: string, showError: (reason: string) => unknown): Promise<boolean> {
    const validCode = await this.submit(typedCode, showError);
    if (validCode) void this.showSuccess(validCode);
    return !!validCode;
  }

  private async submit(
    typedCode: string,
    showError: (reason: string) => unknown,
  ): Promise<CouponCodeResponse | undefined> {
    if (this.isBusyWithTypedCode()) return undefined;
    this.isBusyWithTypedCode.set(true);
    const customer = this.state.user();
    const response = await this.data
      .checkCouponCode({
        coupon_code: typedCode.trim().toUpperCase(),
        group: this.state.group()?.group ?? '',
        store_id: this.state.currentStore()?.store_id,
        mobile: customer?.mobile ?? null,
      })
      .catch(() => null);
    this.isBusyWithTypedCode.set(false);
    // Another customer may have signed in meanwhile.
    if (customer && customer.customer_id !== this.state.user()?.customer_id) return undefined;
    if (!response) showError('errorMessages.problem_reaching_server');
    else if (!response.success) {
      const hasReason = response.comment_id || response.comments;
      showError(hasReason ? this.dialogs.serverMessage(response) : 'errorMessages.classic_error');
    }
    if (!response?.success) return undefined;

    const codeInfo = response.data ?? {};
    const type = (['affiliate_coupon_code', 'coupon_rule_id', 'partner_coupon_id'] as const).find(
      type => codeInfo[type],
    );
    if (type) this.requestCoupon({ type, coupon_code: codeInfo[type]! });
    return { ...response, data: codeInfo };
  }

  /** Requests the coupon if the customer came through a link with a coupon code. */
  requestLinkCoupon() {
    const linkCode = this.linkCode();
    const isChecked = this.state.now(state => state.customerCoupons.couponIdCheckRequestCompleted);
    if (linkCode && isChecked) this.requestCoupon(linkCode);
  }

  handleConfirmedCode(type: 'coupon_rule_id' | 'affiliate_coupon_code') {
    const clearActions = { coupon_rule_id: ClearCouponRuleId, affiliate_coupon_code: ClearAffiliateCouponCode };
    // The event doesn't contain the code, but the server confirms codes in the order in which they were sent.
    const confirmedCode = this.pendingCodes.find(pending => pending.type === type && pending.isSent);
    this.pendingCodes = this.pendingCodes.filter(pending => pending !== confirmedCode);
    this.codeConfirmed.next();
    this.state.dispatch(new clearActions[type](), new SetTriggerCouponRuleIdCheck(noCode));
    if (confirmedCode?.mayHaveMissedCoupon) this.handleCreatedCoupon();
  }

  /** Reloads the coupons or prices that the current page shows. */
  handleCreatedCoupon() {
    const now = `${Date.now()}`;
    const dispatcher = (action: Action) => () => this.state.dispatch(action);
    const reloadByPage: [name: string, reload: () => void][] = [
      ['cart', dispatcher(recalculatePrice())],
      ['reservation-catalog', dispatcher(recalculatePrice())],
      ['discount-coupons', this.reloadCoupons],
      ['loyaltySystem', this.reloadCoupons],
      ['loyalty-system', this.reloadCoupons],
      ['affiliate', dispatcher(new SetTriggerFetchReceiversCoupons(now))],
      ['kiosk', dispatcher(new SetFetchCouponsAgainTimestamp(now))],
      ['catalog', dispatcher(new SetShowPromoCouponsModalTimestamp(now))],
    ];
    reloadByPage.find(([name]) => this.router.url.includes(name))?.[1]();
  }

  handleUsedCoupon() {
    if (/loyaltySystem|loyalty-system/.test(this.router.url)) this.reloadCoupons();
  }

  private linkCode() {
    const { coupon_rule_id, affiliate_coupon_code } = this.state.now(state => state.branchLinkData);
    if (coupon_rule_id) return { type: 'coupon_rule_id', coupon_code: coupon_rule_id } as const;
    if (affiliate_coupon_code) return { type: 'affiliate_coupon_code', coupon_code: affiliate_coupon_code } as const;
    return undefined;
  }

  private async runLinkCheck(linkCode: LinkCode) {
    const { group = '' } = this.state.group() ?? {};
    const check = (this.lastCheck = Symbol());
    // Listens before the request, since a new connection may open before the request times out.
    const reconnected = firstValueFrom(this.channel.opened);
    const response = await this.data
      .checkCouponCode({ ...linkCode, group, mobile: this.state.user()?.mobile })
      .catch(() => null);
    if (!response) {
      // Forgets the link's data. Otherwise, opening the same link again would have no effect.
      this.state.dispatch(new ClearBranchLinkData());
      await reconnected;
      if (check === this.lastCheck) void this.runLinkCheck(linkCode);
      return;
    }
    if (check !== this.lastCheck) return;
    const isGuest = !this.state.user();
    if (!isGuest) this.state.dispatch(new SetQvCouponCheckRequestCompleted(true));
    if (!response.success) {
      this.pendingCodes = this.pendingCodes.filter(pending => !Object.values(linkCode).includes(pending.code));
      this.state.dispatch(
        new ClearCouponRuleId(),
        new ClearAffiliateCouponCode(),
        new SetTriggerCouponRuleIdCheck(noCode),
      );
      const comments = response.comments || 'errorMessages.an-error-occurred';
      return void this.dialogs.alertError({ ...response, comments });
    }

    const [type, coupon_code] = Object.entries(linkCode)[0] as [CodeType, string];
    // For a guest, the request is sent after the sign-in.
    this.requestCoupon({ type, coupon_code });
    const friendCode = response.owner_of_code?.affiliate_coupon_code;
    const nextStep = isGuest ? 'please-connect-to-get-the-promo' : 'wait-a-minute-for-your-coupon-to-be-created';
    const couponInfo = {
      submessage:
        response.coupon_rule_description ||
        (friendCode && isGuest
          ? this.translateService.instant('affiliate.code-of-friend', { code: friendCode })
          : friendCode),
      message: this.successText(response, nextStep),
      guest: isGuest,
    };
    const isCurrent = () => check === this.lastCheck && (!isGuest || !this.state.user());
    // A repeated check may end while the customer is sending an order.
    const result = await this.dialogs.open(couponInfoPopup, couponInfo, { whenIdle: isCurrent });
    if (result !== 'ok') return;
    if (isGuest) this.loginPopups.openLogin();
    else void this.router.navigateByUrl('/discount-coupons', { replaceUrl: true });
  }

  private requestCoupon(code: Pick<CouponCodeCheck, 'coupon_code' | 'type'>) {
    this.state.dispatch(new SetTriggerCouponRuleIdCheck({ ...code, timestamp: Date.now() }));
  }

  /** Tells the customer whether the coupon exists, will be created soon, or requires a sign-in. */
  private async showSuccess({ data: codeInfo = {}, ...response }: CouponCodeResponse & ApiResult) {
    const isGuest = !this.state.user();
    const isCreated = !isGuest && (await this.waitForCoupon(codeInfo.affiliate_coupon_code || codeInfo.coupon_rule_id));
    const nextStep = isGuest ? 'please-connect-to-get-the-promo' : 'wait-a-minute-for-your-coupon-to-be-created';
    const message = this.successText(response, isCreated ? 'coupon_created' : nextStep);
    const options = { id: 'coupon-code-accepted', header: 'information' };
    if (isGuest) {
      if (await this.dialogs.confirm(message, { ...options, yes: 'homepage.magic-login' }))
        this.loginPopups.openLogin();
      return;
    }
    const ownerNote =
      codeInfo.firstName &&
      `${this.translateService.instant('discount-coupons.valid-code-from')} ${codeInfo.firstName}`;
    await this.dialogs.alert(message, { ...options, subHeader: codeInfo.coupon_rule_description || ownerNote });
  }

  /** Returns the server's message, unless it only confirms the success, followed by the next step. */
  private successText(response: ApiResult, nextStep: string): string {
    return [this.dialogs.serverMessage(response), nextStep]
      .filter(text => text !== 'success')
      .map(text => this.translateService.instant(text))
      .join(' ');
  }

  /**
   * Resolves with true if the server confirms the code within three seconds, otherwise with false. For partner codes,
   * `code` is undefined and the result is false, because the server never confirms them.
   */
  private async waitForCoupon(code: string | undefined): Promise<boolean> {
    const isPending = () => this.pendingCodes.some(pending => pending.code === code);
    if (!code) return false;
    if (isPending()) {
      this.isBusyWithTypedCode.set(true);
      await firstValueFrom(merge(this.codeConfirmed, timer(3000)));
      this.isBusyWithTypedCode.set(false);
    }
    return !isPending();
  }

  /** Sends the pending codes. Codes of the same type are sent five seconds apart. */
  private sendPendingCodes() {
    for (const type of codeTypes) {
      const nextCode = this.pendingCodes.find(pending => pending.type === type && !pending.isSent);
      if (
        !nextCode ||
        this.throttledTypes.has(type) ||
        !this.channel.sendNow('customer', requestByType[type](nextCode.code))
      )
        continue;
      nextCode.isSent = true;
      this.throttledTypes.add(type);
      setTimeout(() => {
        this.throttledTypes.delete(type);
        this.sendPendingCodes();
      }, 5000);
      // Removes partner codes as soon as they are sent. The server never confirms them, so they would be sent again
      // after each reconnection.
      if (type !== 'partner_coupon_id') continue;
      this.pendingCodes = this.pendingCodes.filter(pending => pending !== nextCode);
      this.state.dispatch(new SetTriggerCouponRuleIdCheck(noCode));
    }
  }

  private async loadCoupons() {
    if ((await this.customerLists.loadCoupons()) === null) void this.dialogs.alertUnreachable();
  }
}
