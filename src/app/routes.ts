import { Type } from '@angular/core';
import { CanActivateFn, Route, Routes } from '@angular/router';
import { HomepagePage } from '../homepage/homepage';
import { nativePlatform } from '../platform/native-platform';
import { startControls } from '../ui/controls';
import {
  KioskGuard,
  LoggedInGuard,
  LoyaltyAppGuard,
  NotDineInOnlyGuard,
  NotLoyaltyOnlyGuard,
  NotReservationAppGuard,
  ReservationAppGuard,
  redirectBookingAppTo,
  redirectLoyaltyAppTo,
} from './guards';

/** Guards of pages for groups that take orders. */
const orderingGuards = [NotLoyaltyOnlyGuard, NotReservationAppGuard];
/** Guards of pages for groups that take orders. Guests with a table's account can't open these pages. */
const ownAccountGuards = [...orderingGuards, NotDineInOnlyGuard];

const redirect = (path: string, redirectTo: string): Route => ({ path, pathMatch: 'full', redirectTo });
const page = (path: string, canActivate: CanActivateFn[], load: () => Promise<Type<unknown>>): Route => ({
  path,
  canActivate,
  loadComponent: () => Promise.all([load(), startControls()]).then(([component]) => component),
});
/** Returns a route to the home page, whose code is part of the first download because most visits begin there. */
const homepage = (path: string): Route => ({ path, canActivate: ownAccountGuards, loadComponent: () => HomepagePage });
const catalogPage = () => import('../catalog/catalog').then(file => file.CatalogPage);
const couponsPage = () => import('../loyalty/coupons/discount-coupons').then(file => file.DiscountCouponsPage);

const contestsPage = () => import('../loyalty/contests/contests').then(file => file.LoyaltyContestsPage);
const loyaltySystem = (path: string, canActivate: CanActivateFn[]): Route => ({
  ...page(path, canActivate, () =>
    import('../loyalty/loyalty-app/loyalty-system').then(file => file.LoyaltySystemComponent),
  ),
  children: [
    redirect('', 'loyalty-home'),
    page('loyalty-home', [], () =>
      import('../loyalty/loyalty-app/loyalty-home').then(file => file.LoyaltyHomeComponent),
    ),
    page('loyalty-contests', [], contestsPage),
    page('loyalty-coupons', [], () =>
      import('../loyalty/loyalty-app/loyalty-coupons').then(file => file.LoyaltyCouponsPage),
    ),
    page('loyalty-more', [], () => import('../loyalty/loyalty-app/loyalty-more').then(file => file.LoyaltyMorePage)),
  ],
});

const servicesPage = () => import('../reservations/booking/catalog').then(file => file.ReservationCatalogPage);
const reservationPages: Routes = [
  redirect('', 'reservation-home'),
  page('reservation-home', [], () => import('../reservations/home').then(file => file.ReservationHomePage)),
  page('reservation-my-dates', [], () =>
    import('../reservations/booking/my-dates').then(file => file.ReservationMyDatesPage),
  ),
  page('reservation-points-page', [], () => import('../reservations/points').then(file => file.ReservationPointsPage)),
  page('reservation-more-info', [], () => import('../reservations/more').then(file => file.ReservationMoreInfoPage)),
  page('reservation-catalog', [], servicesPage),
  page('reservation-catalog/:store_id', [], servicesPage),
  page('reservation-discount-coupons', [], couponsPage),
];

const ordersGuards = [NotLoyaltyOnlyGuard, redirectBookingAppTo('reservation-my-dates')];
const ordersPage = () => import('../orders/orders').then(file => file.OrdersPage);

/**
 * Routes of all pages. If several guards of a route would redirect, the first one counts. `BackgroundPages` preloads
 * the pages in this order, so the most visited ones come first.
 */
export const appRoutes: Routes = [
  redirect('', 'homepage'),
  redirect('app/categoriesBrowser', 'catalog'),
  redirect('app/cart', 'cart'),
  redirect('app/home', 'homepage'),
  homepage('homepage'),
  homepage('homepage/:params'),
  page('catalog', orderingGuards, catalogPage),
  page('catalog/:store_id', orderingGuards, catalogPage),
  page('cart', orderingGuards, () => import('../cart/cart').then(file => file.CartPage)),
  page('deliveryAreas', ownAccountGuards, () =>
    import('../account/delivery-areas').then(file => file.DeliveryAreasPage),
  ),
  loyaltySystem('loyaltySystem', [LoyaltyAppGuard, NotDineInOnlyGuard]),
  {
    ...page('reservationSystem', [ReservationAppGuard, NotDineInOnlyGuard], () =>
      import('../reservations/system').then(file => file.ReservationSystemPage),
    ),
    children: reservationPages,
  },
  page('storeSchedule', ownAccountGuards, () =>
    import('../account/store-schedule').then(file => file.StoreSchedulePage),
  ),
  page('orders', ordersGuards, ordersPage),
  page('orders/:store_id/:order_id', ordersGuards, ordersPage),
  page('ratings', ownAccountGuards, () => import('../account/ratings').then(file => file.RatingsPage)),
  page('payment-cards', ownAccountGuards, () =>
    import('../checkout/payment/payment-cards').then(file => file.PaymentCardsPage),
  ),
  page('account-settings', [LoggedInGuard, NotDineInOnlyGuard], () =>
    import('../account/account-settings').then(file => file.AccountSettingsPage),
  ),
  page('payment-terms', orderingGuards, () => import('../account/payment-terms').then(file => file.PaymentTermsPage)),
  page('points', [redirectBookingAppTo('reservation-points-page'), NotDineInOnlyGuard], () =>
    import('../loyalty/points/points').then(file => file.PointsPage),
  ),
  page(
    'discount-coupons',
    [redirectLoyaltyAppTo('loyalty-coupons'), redirectBookingAppTo('reservation-discount-coupons'), NotDineInOnlyGuard],
    couponsPage,
  ),
  // Has no guards, because they would block this page for some groups, and every group's phone app can be outdated.
  {
    ...page('bundle-update', [], () => import('./bundle-update/bundle-update').then(file => file.BundleUpdatePage)),
    // A link or a push message must not lead past the update.
    canDeactivate: [() => !nativePlatform()],
  },
  page('favoriteProducts', ownAccountGuards, () =>
    import('../catalog/favourites-page').then(file => file.FavoriteProductsPage),
  ),
  loyaltySystem('loyalty-system', []),
  page('affiliate', [], () => import('../loyalty/friends/affiliate').then(file => file.AffiliatePage)),
  page('reservations', [redirectBookingAppTo('reservation-my-dates')], () =>
    import('../reservations/tables/reservations').then(file => file.ReservationsPage),
  ),
  page('reservations/new-reservation', [], () =>
    import('../reservations/tables/new-reservation').then(file => file.CreateReservationPage),
  ),
  page('kiosk', [...orderingGuards, KioskGuard, NotDineInOnlyGuard], () =>
    import('../loyalty/kiosk/kiosk').then(file => file.KioskPageComponent),
  ),
  page(
    'contests',
    [redirectLoyaltyAppTo('loyalty-contests'), NotReservationAppGuard, NotDineInOnlyGuard],
    contestsPage,
  ),
];
