import { inject } from '@angular/core';
import { CanActivateFn, NavigationStart, Router } from '@angular/router';
import { filter, first, map, takeUntil } from 'rxjs';
import type { GroupApp } from '../core/records/group';
import type { AppState } from '../core/store/root';
import { hasOwnTabs, selectVisitor } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { FeatureStarter } from './start/start-features';

/**
 * Creates a guard that waits until `isReady` returns true. If `isAllowed` then returns false, the guard opens the page
 * `redirectTo`.
 */
const createGuard =
  <T>(
    pick: (state: AppState) => T,
    isReady: (value: T) => unknown,
    isAllowed: (value: T) => unknown,
    redirectTo: string,
  ): CanActivateFn =>
  () => {
    const router = inject(Router);
    return injectState()
      .watch(pick)
      .pipe(
        first(value => Boolean(isReady(value))),
        map(value => Boolean(isAllowed(value)) || router.parseUrl(redirectTo)),
      );
  };

const createGroupGuard = (isAllowed: (group: GroupApp) => unknown, target: string) =>
  createGuard(
    state => state.groupApp.groupApp,
    group => group,
    group => isAllowed(group!),
    target,
  );

const signedInGuard = createGuard(
  selectVisitor,
  visitor => visitor !== 'unknown',
  visitor => visitor !== 'guest',
  '/homepage',
);

export const LoggedInGuard: CanActivateFn = (...navigation) => {
  // Starts the background services, such as `Session`. They usually start after the first page has opened, but this
  // page can only open once the login state is known.
  inject(FeatureStarter).start();
  return signedInGuard(...navigation);
};

/** Creates a guard that opens `page` of the loyalty app instead, if the group has nothing but the loyalty app. */
export const redirectLoyaltyAppTo = (page: string) =>
  createGroupGuard(group => !group.only_loyalty_app, `/loyaltySystem/${page}`);
/** Creates a guard that opens `page` of the booking app instead, if customers book services instead of ordering. */
export const redirectBookingAppTo = (page: string) =>
  createGroupGuard(group => !group.active_reservation_app, `/reservationSystem/${page}`);

export const NotLoyaltyOnlyGuard = redirectLoyaltyAppTo('loyalty-home');
export const LoyaltyAppGuard = createGroupGuard(group => group.active_loyalty_app, '/homepage');
export const NotReservationAppGuard = redirectBookingAppTo('reservation-home');
export const ReservationAppGuard = createGroupGuard(group => group.active_reservation_app, '/homepage');

export const KioskGuard = createGuard(
  state => state.stores.stores,
  stores => stores,
  stores => stores?.some(store => store.vl_kiosk_app_active),
  '/homepage',
);

const isTableAccount = ({ auth, groupApp: { groupApp: group } }: AppState) =>
  !!auth.user?.only_dinein && !hasOwnTabs(group);

/**
 * Redirects guests with a table's account to the catalog. Doesn't redirect them in loyalty apps and booking apps, which
 * have no catalog.
 *
 * If the server has not identified the guest yet, the page opens first, and the redirection follows once the account is
 * known.
 */
export const NotDineInOnlyGuard: CanActivateFn = () => {
  const state = injectState();
  const router = inject(Router);
  if (state.now(isTableAccount)) return router.parseUrl('/catalog');
  const navigationStart = router.events.pipe(filter(event => event instanceof NavigationStart));
  state
    .watch(isTableAccount)
    .pipe(first(Boolean), takeUntil(navigationStart))
    .subscribe(() => void router.navigateByUrl('/catalog', { replaceUrl: true }));
  return true;
};
