import { inject } from '@angular/core';
import type { CouponRule, Reward } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { LoginPopupsService } from '../../customer/sign-in/login-popups';
import { injectDialogs } from '../../ui/dialogs';
import { customerDetailsPopup, promoPopup } from '../popups';
import type { PromoPopupResult } from './promo';

/** Something to take: a reward, or a rule that gives coupons. */
export type Promo = Reward & Partial<CouponRule>;
export type PromoKind = 'reward' | 'couponRule';

type PromoResult = Exclude<PromoPopupResult, 'showLoginRegister'>;

/** What some groups want to know of a customer who takes a coupon. */
export const requiredDetails = ['firstName', 'lastName', 'email'] as const;

/**
 * Opens a reward or an offer, in which the customer takes it. Answers with what has come of that, with nothing when the
 * customer has left it. A guest is asked to sign in, and then it opens again. Customers have offers of their own, which
 * say what was taken before: `ownOffers` brings them.
 */
export function injectPromo(fetchOwnOffers?: () => Promise<CouponRule[] | undefined>) {
  const state = injectState();
  const dialogs = injectDialogs();
  const loginPopups = inject(LoginPopupsService);

  return async function open(promo: Promo, type: PromoKind): Promise<PromoResult | undefined> {
    const user = state.user();
    const lacksDetails = !!user && requiredDetails.some(name => !user[name]);
    if (state.group()?.allUserDataRequiredCoupons && lacksDetails) {
      if ((await dialogs.open(customerDetailsPopup)) !== 'success') return undefined;
    }
    const result = await dialogs.open(promoPopup, { promo, type });
    if (result !== 'showLoginRegister') return result ?? undefined;
    return new Promise(resolve =>
      loginPopups.requireLogin(async () => {
        const offers = dialogs.loadWithSpinner(Promise.resolve(type === 'couponRule' ? fetchOwnOffers?.() : undefined));
        // What greets a new customer waits until they are done with what they have signed in for.
        dialogs.holdBackUntil(offers);
        const availablePromo = type === 'reward' ? promo : (await offers)?.find(({ id }) => id === promo.id);
        resolve(availablePromo && open(availablePromo, type));
      }),
    );
  };
}
