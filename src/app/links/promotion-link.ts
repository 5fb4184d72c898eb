import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DataStorageService } from '../../core/data/data-storage';
import type { BranchLinkData } from '../../core/records/channel';
import { ClearAffiliateCouponCode, ClearCouponRuleId } from '../../core/store/app';
import { SetTriggerCouponRuleIdCheck } from '../../core/store/loyalty';
import { injectState } from '../../core/store/state';
import { LoginPopupsService } from '../../realtime/login-popups';
import { couponInfo } from '../../realtime/popups';
import { injectDialogs } from '../../ui/dialogs';

/** A link that promises a coupon to somebody who is not signed in yet. */
@Injectable({ providedIn: 'root' })
export class PromotionLink {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly texts = inject(TranslateService);
  private readonly login = inject(LoginPopupsService);

  async offer(link: BranchLinkData) {
    const type = link.coupon_rule_id ? 'coupon_rule_id' : 'affiliate_coupon_code';
    const coupon_code = link[type];
    if (!coupon_code) return;
    const group = this.state.group()?.group ?? '';
    const answer = await this.data.qvCheckCouponCode({ [type]: coupon_code, group }).catch(() => null);
    if (!answer) return;
    if (!answer.success) {
      this.state.dispatch(
        new ClearCouponRuleId(),
        new ClearAffiliateCouponCode(),
        new SetTriggerCouponRuleIdCheck({ timestamp: null, coupon_code: null, type: '' }),
      );
      return void this.dialogs.refusal(answer);
    }
    // The coupon is made for whoever signs in.
    this.state.dispatch(new SetTriggerCouponRuleIdCheck({ timestamp: Date.now(), coupon_code, type }));
    const told = answer.comment_id || answer.comments ? [this.dialogs.reason(answer)] : [];
    const message = [...told, 'please-connect-to-get-the-promo'].map(text => this.texts.instant(text));
    const closedWith = await this.dialogs.open(couponInfo, {
      title: 'information',
      submessage:
        answer.coupon_rule_description || `Κωδικός πρόσκλησης: ${answer.owner_of_code?.affiliate_coupon_code}`,
      message: message.join(' '),
      closeModalButton: true,
      ok_button: { text: 'homepage.magic-login' },
      login_lottie: true,
    });
    if (closedWith === 'ok') this.login.askLogin();
  }
}
