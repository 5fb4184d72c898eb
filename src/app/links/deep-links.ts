import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { isPlainObject, pick } from 'es-toolkit';
import { filter, firstValueFrom, merge, switchMap, take, takeUntil, timer } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import { LocalStorage, SessionStorage } from '../../core/data/local-storage';
import type { BranchLinkData } from '../../core/records/channel';
import type { GroupApp } from '../../core/records/group';
import { settings } from '../../core/settings';
import {
  ClearBranchLinkData,
  SetAffiliateCouponCode,
  SetBranchLinkData,
  SetCouponRuleId,
  SetTriggerForNewBranchLinkData,
} from '../../core/store/app';
import { EndVisit } from '../../core/store/auth';
import { SetQvCouponCheckRequestCompleted, SetTriggerCouponRuleIdCheck } from '../../core/store/loyalty';
import { SetOpenProductDetailsModalAppComponent } from '../../core/store/product-view';
import { selectAllCategories, selectIsVisitorKnown } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { CouponCodes } from '../../customer/coupon-codes/coupon-codes';
import { SignIn } from '../../customer/sign-in/sign-in';
import { OrderNow } from '../../ordering/order-now/order-now';
import { removeLinkFromUrl, openedLinks } from '../../platform/links';
import { nativePlatform } from '../../platform/native-platform';
import { injectDialogs } from '../../ui/dialogs';
import { FixedAddressLink } from './fixed-address-link';

/** Resolves with false if a reload should open the link again. */
type LinkHandler = (link: BranchLinkData) => Promise<boolean>;

/** Handles deep links: coupons, products, tables, scanned orders and sign-ins. */
@Injectable({ providedIn: 'root' })
export class DeepLinks {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  private readonly sessionStorage = inject(SessionStorage);
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly signIn = inject(SignIn);
  private readonly couponCodes = inject(CouponCodes);
  private readonly orderNow = inject(OrderNow);
  private readonly fixedAddressLink = inject(FixedAddressLink);

  private readonly eventHandlers: Record<NonNullable<BranchLinkData['event']>, LinkHandler> = {
    product: link => this.openProduct(link),
    scanned_order: link => this.signInByOrder(link),
    login: link => this.logIn(link),
    promo_link: link => this.offerPromotion(link),
    'dinein-table': link => this.chooseTable(link),
    'fixed-delivery-address': link => this.fixedAddressLink.offer(link),
    'cashout-reward': link => this.showPoints(link),
  };

  startListening() {
    // Deletes the link that former versions of the app have saved, because it may contain the customer's password.
    this.localStorage.remove('branchLinkData');
    this.state
      .watch(state => state.groupApp.groupApp)
      .pipe(
        filter(group => !!group),
        take(1),
        filter(hasLinks),
        switchMap(({ branch_key }) => openedLinks(branch_key, settings().linkScriptUrl)),
      )
      .subscribe({
        next: link => this.saveLink(link),
        error: () =>
          this.dialogs.alert('popups.navigation-to-bank-modal.disable-extensions-like-adblock', {
            header: 'errorMessages.problem_reaching_server',
          }),
      });
    // Removes the link from the URL after a sign-out, and once the server has checked the link's coupon code or
    // password. Otherwise a reload would open the link again.
    merge(this.state.each(EndVisit), this.state.each(SetTriggerCouponRuleIdCheck), this.signIn.linkResponses).subscribe(
      () => this.removeLink(),
    );
    // Restores the coupon codes after a reload, because they are needed until the customer signs in.
    this.saveLink(this.sessionStorage.read('branchLinkData'));
    this.state
      .watch(state => pick(state.branchLinkData, ['coupon_rule_id', 'affiliate_coupon_code']))
      .subscribe(codes => this.sessionStorage.write('branchLinkData', codes));
    // Clears the last link when a QR code is scanned. Otherwise, scanning the same table again would have no effect.
    this.state.each(SetTriggerForNewBranchLinkData).subscribe(() => this.state.dispatch(new ClearBranchLinkData()));
    this.state
      .watch(state => state.branchLinkData.branchLinkData)
      .subscribe(link => {
        // Links are external input: `event` may be any text.
        if (link?.event && Object.hasOwn(this.eventHandlers, link.event)) void this.open(link, link.event);
      });
  }

  /** Opens the link, then removes it from the URL. Otherwise a reload would undo what the customer has done since. */
  private async open(link: BranchLinkData, event: keyof typeof this.eventHandlers) {
    if (await this.eventHandlers[event](link)) this.removeLink();
  }

  private saveLink(data: unknown) {
    if (!isPlainObject(data)) return;
    const link: BranchLinkData = data;
    if (link.group && link.group !== this.state.group()?.group) return;
    if (link.coupon_rule_id) this.state.dispatch(new SetCouponRuleId(link.coupon_rule_id));
    if (link.affiliate_coupon_code) this.state.dispatch(new SetAffiliateCouponCode(link.affiliate_coupon_code));
    if (link.event) this.state.dispatch(new SetBranchLinkData(link));
  }

  private removeLink() {
    removeLinkFromUrl();
    // Angular's `Location` still holds the URL with the link and would restore it on Back.
    this.location.replaceState(this.location.path());
  }

  /** Resolves once the menu has loaded. Until then, a reload should open the product again. */
  private async openProduct({ product_id }: BranchLinkData) {
    if (!product_id) return true;
    this.state.dispatch(new SetOpenProductDetailsModalAppComponent(product_id));
    await firstValueFrom(this.state.watch(selectAllCategories).pipe(filter(Boolean)));
    return true;
  }

  private async chooseTable({ table_id, store_id }: BranchLinkData) {
    return !!table_id && !!store_id && (await this.orderNow.chooseTable(table_id, store_id)) !== null;
  }

  /** Waits until the visitor is known. Resolves with the customer, or with `null` for a guest. */
  private async waitForCustomer() {
    await firstValueFrom(this.state.watch(selectIsVisitorKnown).pipe(filter(Boolean)));
    return this.state.user();
  }

  /** Resolves with true if nobody is signed in, unless another link or a sign-out has made this link obsolete. */
  private async isForGuest(link: BranchLinkData) {
    return !(await this.waitForCustomer()) && this.isLatest(link);
  }

  /** Loads the customer who has made a scanned order. `SignIn` then asks whether to sign in as this customer. */
  private async signInByOrder(link: BranchLinkData) {
    const { mobile, password, data_id } = link;
    const isForGuest = await this.isForGuest(link);
    if (isForGuest) this.signIn.loginWith({ mobile, password, data_id }, 'scanned_order');
    // Keeps a guest's link until the server responds, so that a reload repeats a lost request. Signed-in customers are
    // not asked again.
    return !isForGuest;
  }

  private isLatest(link: BranchLinkData) {
    return this.state.now(state => state.branchLinkData.branchLinkData) === link;
  }

  private async logIn(link: BranchLinkData) {
    const { coupon_rule_id, mobile, password } = link;
    const isForGuest = await this.isForGuest(link);
    if (isForGuest && !(await this.signIn.confirmLogin({ mobile, password }))) return true;
    const isChecked = !coupon_rule_id || (await this.checkCouponRule(coupon_rule_id, mobile));
    // Keeps a guest's link until the server responds, so that a reload repeats a lost request.
    return isChecked && !isForGuest;
  }

  /** Shows the server's message about the coupon. Resolves with false if the request fails. */
  private async checkCouponRule(coupon_rule_id: string, mobile?: string) {
    const code = { coupon_rule_id, mobile, group: this.state.group()?.group ?? '' };
    const response = await this.data.checkCouponRule(code).catch(() => null);
    if (!response) return false;
    this.state.dispatch(new SetQvCouponCheckRequestCompleted(true));
    if (response.comment_id || response.comments)
      void this.dialogs.alert(this.dialogs.serverMessage(response), { header: 'information' });
    return true;
  }

  /**
   * Checks the coupon code of a link. If a customer is still being signed in, does nothing, because `CouponCodes`
   * checks the code after every sign-in.
   */
  private async offerPromotion({ coupon_rule_id, affiliate_coupon_code }: BranchLinkData) {
    const code = coupon_rule_id ? { coupon_rule_id } : affiliate_coupon_code && { affiliate_coupon_code };
    if (code && (this.state.user() || !(await this.waitForCustomer()))) this.couponCodes.checkLink(code);
    // The link stays in the URL until the server has checked the code.
    return false;
  }

  /**
   * Opens the points page, so that customers who have exchanged points for a reward see their new balance. First signs
   * them in with the data of the link, if necessary.
   */
  private async showPoints(link: BranchLinkData) {
    const { mobile, password, group } = link;
    if (!mobile || !password || !group) return true;
    const customer = await this.waitForCustomer();
    if (!this.isLatest(link)) return true;
    if (customer && customer.mobile !== mobile) {
      void this.dialogs.alert('link_belongs_to_another_account');
      return true;
    }
    if (!customer) {
      if (!(await this.signIn.confirmLogin({ mobile, password }))) return true;
      // Waits 30 seconds at most: a later sign-in has nothing to do with this link.
      const firstSignIn = this.state.watch(state => !!state.auth.user).pipe(filter(Boolean), takeUntil(timer(30_000)));
      await firstValueFrom(firstSignIn, { defaultValue: false });
    }
    if (this.state.user()?.mobile !== mobile) return false;
    void this.router.navigateByUrl('/points', { replaceUrl: true });
    return true;
  }
}

const hasLinks = (group: GroupApp): group is GroupApp & { branch_key: string } =>
  !!group.branch_key && (nativePlatform() ? !!group.social_links : !!settings().linkScriptUrl);
