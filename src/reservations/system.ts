import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Router, isActive } from '@angular/router';
import { injectState } from '../core/store/state';
import { Tab, TabShellComponent } from '../frame/tab-shell';
import { ShownDates } from './booking/shown-dates';
import { catalogPath } from './catalog-path';

const home: Tab = { path: 'reservation-home', label: 'reservation-app.home', icon: 'home' };
const dates: Tab = { path: 'reservation-my-dates', label: 'reservation-app.myDates', icon: 'calendar' };
const points: Tab = { path: 'reservation-points-page', label: 'reservation-app.points', icon: 'card' };
const more: Tab = { path: 'reservation-more-info', label: 'reservation-app.more', icon: 'more' };

/** Frame of the pages in booking apps, with their tabs. */
@Component({
  selector: 'app-reservation-system',
  imports: [TabShellComponent],
  providers: [ShownDates],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '<app-tab-shell barId="reservationSystemTabBar" [tabs]="tabs()" [hidesTabs]="isCatalogOpen()" />',
})
export class ReservationSystemPage {
  private readonly group = injectState().group;
  protected readonly tabs = computed(() =>
    this.group()?.pointsSystem ? [home, dates, points, more] : [home, dates, more],
  );
  /** True on the page with the services, which has its own bar at the bottom instead of the tabs. */
  protected readonly isCatalogOpen = isActive(catalogPath, inject(Router));
}
