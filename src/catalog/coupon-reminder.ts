import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { differenceInHours } from 'date-fns';
import { debounceTime, filter, map, merge } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import { LocalStorage } from '../core/data/local-storage';
import { SetShowPromoCouponsModalTimestamp } from '../core/store/loyalty';
import type { AppState } from '../core/store/root';
import { selectCurrentStore } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { isForOnlineOrders } from '../loyalty/coupons/coupon-facts';
import { injectDialogs } from '../ui/dialogs';
import { activeCouponsPopup } from './popups';

/** Hours until the coupons are shown again, unless there is a new one. */
const hoursBetweenReminders = 12;

const selectCustomerAtStore = (state: AppState) => {
  const { qv_token, user } = state.auth;
  const store_id = selectCurrentStore(state)?.store_id;
  return qv_token && user && store_id ? `${user.customer_id} ${store_id}` : null;
};

/** Shows customers their coupons for this store when they open the catalog. */
export function remindOfCoupons() {
  const state = injectState();
  const data = inject(DataStorageService);
  const localStorage = inject(LocalStorage);
  const dialogs = injectDialogs();

  const catalogOpened = state.watch(selectCustomerAtStore).pipe(map(() => false));
  const couponCreated = state.each(SetShowPromoCouponsModalTimestamp).pipe(
    filter(Boolean),
    map(() => true),
  );
  merge(catalogOpened, couponCreated)
    // Stops when the page is destroyed, so that the popup doesn't open above the next page.
    .pipe(debounceTime(2000), takeUntilDestroyed(inject(DestroyRef)))
    .subscribe(hasNewCoupon => void remind(hasNewCoupon));

  async function remind(hasNewCoupon: boolean) {
    const customerAtStore = state.now(selectCustomerAtStore);
    if (!customerAtStore || !state.group()?.quenvoShowCouponsPromoCatalog) return;
    const lastReminder = localStorage.read('checkShowActiveCouponsPromoModalTimestamp');
    if (!hasNewCoupon && lastReminder && differenceInHours(Date.now(), lastReminder) < hoursBetweenReminders) return;
    localStorage.write('checkShowActiveCouponsPromoModalTimestamp', Date.now());

    const options = { generate_kiosk_passwords: null, fetchAlsoKioskCoupons: null };
    const result = await data.getCustomerCoupons(options).catch(() => null);
    if (!result?.success || customerAtStore !== state.now(selectCustomerAtStore)) return;
    const store_id = state.currentStore()?.store_id;
    const usableCoupons = result.coupons.filter(
      coupon => isForOnlineOrders(coupon) && coupon.store_id === store_id && coupon.status === 'active',
    );
    const isSameCustomer = () => customerAtStore === state.now(selectCustomerAtStore);
    if (usableCoupons.length)
      void dialogs.open(activeCouponsPopup, { activeCoupons: usableCoupons }, { whenIdle: isSameCustomer });
  }
}
