import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import { selectCanReferFriends, selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { CouponCodes } from '../../customer/coupon-codes/coupon-codes';
import { ListStatusComponent } from '../../customer/lists/list-status';
import { LoginButtonComponent } from '../../customer/sign-in/login-button';
import { PageComponent } from '../../frame/page';
import { nativePlatform } from '../../platform/native-platform';
import { shareText } from '../../platform/share';
import { AnimationComponent } from '../../ui/animation';
import { ChoiceComponent } from '../../ui/choice';
import { CopyButtonComponent } from '../../ui/copy-button';
import { injectDialogs } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { injectGroupText } from '../../ui/texts/group-text';
import { MarkupPipe } from '../../ui/texts/markup';
import { friendsTermsPopup } from '../popups';
import { AffiliateReceiversCouponsComponent } from './friends-coupons';

/** Refer-a-friend page: the customer's code, ways to share it, and the coupons of referred friends. */
@Component({
  selector: 'app-affiliate',
  imports: [
    AffiliateReceiversCouponsComponent,
    AnimationComponent,
    ChoiceComponent,
    CopyButtonComponent,
    IconComponent,
    IonButton,
    IonInput,
    ListStatusComponent,
    LoginButtonComponent,
    MarkupPipe,
    PageComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './affiliate.html',
  styleUrl: './affiliate.scss',
})
export class AffiliatePage {
  protected readonly state = injectState();
  protected readonly couponCodes = inject(CouponCodes);
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly translateService = inject(TranslateService);

  protected readonly canReferFriends = this.state.select(selectCanReferFriends);
  private readonly groupText = injectGroupText();
  protected readonly title = computed(() => this.groupText(this.state.group()?.affiliateSideMenuTitle));
  protected readonly description = computed(() => this.groupText(this.state.group()?.affiliateDescription));
  protected readonly terms = computed(() => {
    const { affiliateInformationAndTerms: terms } = this.state.group() ?? {};
    return this.groupText(terms) || terms?.['el'];
  });
  protected readonly canShare = !!nativePlatform();
  /** Resets when another customer signs in. */
  protected readonly recipientEmail = linkedSignal({
    source: this.state.select(({ auth }) => auth.user?.customer_id),
    computation: () => '',
  });
  protected readonly sendingEmail = signal(false);

  constructor() {
    this.state
      .watch(state => state.groupApp.groupApp && selectVisitor(state) !== 'unknown' && !selectCanReferFriends(state))
      .pipe(filter(Boolean))
      .subscribe(() => void this.router.navigateByUrl('/homepage', { replaceUrl: true }));
  }

  protected shareCode(code: string) {
    const { affiliateShareDescription: template } = this.state.group()?.affiliateSettings ?? {};
    void shareText({
      title: this.translateService.instant('affiliate.invitation-title'),
      text:
        template?.replace('{{coupon_code}}', () => code) ||
        this.translateService.instant('affiliate.invitation-text', { code }),
      url: this.state.user()?.affiliate_bitly,
    });
  }

  /** Sends the invitation. Clears the typed address only after success. */
  protected async sendInvitation() {
    const email_to = this.recipientEmail();
    if (!email_to || this.sendingEmail()) return;
    this.sendingEmail.set(true);
    const { store_id = '' } = this.state.currentStore() ?? {};
    const response = await responseOrNull(this.data.sendAffiliateEmail({ email_to, store_id }));
    this.sendingEmail.set(false);
    if (response === undefined) return;
    if (!response) return void this.dialogs.toast('errorMessages.problem_reaching_server');
    if (!response.success) return void this.dialogs.toast(this.dialogs.serverMessage(response));
    this.recipientEmail.set('');
    void this.dialogs.toast('affiliate.email-sent', { color: 'success', buttons: [{ text: 'OK', role: 'cancel' }] });
  }

  protected showTerms(affiliateInformationAndTerms: string) {
    void this.dialogs.open(friendsTermsPopup, { affiliateInformationAndTerms });
  }
}
