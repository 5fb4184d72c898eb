import { inject } from '@angular/core';
import type { CouponRule, Reward } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { LoginPopupsService } from '../../customer/sign-in/login-popups';
import { injectDialogs } from '../../ui/dialogs';
import { customerDetailsPopup, promoPopup } from '../popups';
import type { PromoPopupResult } from './promo';

/** A reward, or an offer (a rule that gives coupons). */
export type Promo = Reward & Partial<CouponRule>;
export type PromoKind = 'reward' | 'couponRule';

type PromoResult = Exclude<PromoPopupResult, 'showLoginRegister'>;

/** Details that some groups require from customers who take a coupon. */
export const requiredDetails = ['firstName', 'lastName', 'email'] as const;

/**
 * Returns a function that opens the popup of a reward or offer. The function resolves with the popup's result, or with
 * undefined if the customer closes the popup. After a guest has signed in, the popup opens again, unless
 * `fetchOwnOffers` no longer returns the offer because this customer has already taken it.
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
        // Delays the popups that greet new customers, so that they don't open before the offer.
        dialogs.holdBackUntil(offers);
        const availablePromo = type === 'reward' ? promo : (await offers)?.find(({ id }) => id === promo.id);
        resolve(availablePromo && open(availablePromo, type));
      }),
    );
  };
}
