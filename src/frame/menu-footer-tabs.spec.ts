import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { Customer } from '../core/records/customer';
import { SetActiveRoute, SetGroupApp, SetWindowDimensions } from '../core/store/app';
import { SetUser } from '../core/store/auth';
import { reducers } from '../core/store/root';
import { injectState } from '../core/store/state';
import { answerDialogs } from '../test-dialogs';
import { MenuFooterTabsComponent } from './menu-footer-tabs';

const customer: Customer = { customer_id: 'ann', mobile: '690' };
const [home, order, points, account] = ['pages.homepage', 'pages.catalog', 'pages.points', 'account-settings.account'];

it.each<[string, { pointsSystem: boolean }, Customer | null, string[]]>([
  ['a guest', { pointsSystem: true }, null, [home, order, points, account]],
  ['a customer of a group without points', { pointsSystem: false }, customer, [home, order, account]],
  ["guests who use a table's account", { pointsSystem: true }, { ...customer, only_dinein: true }, [order]],
])('the tab bar contains only the pages that are available to %s', (_, settings, user, labels) => {
  TestBed.configureTestingModule({
    providers: [provideStore(reducers), provideRouter([]), provideTranslateService(), answerDialogs().providers],
  });
  TestBed.runInInjectionContext(injectState).dispatch(
    new SetGroupApp({ group: 'harbour', design_settings: { menuFooterTabs: true }, ...settings }),
    new SetActiveRoute('orders'),
    new SetWindowDimensions({ width: 390, height: 844 }),
    new SetUser(user),
  );
  const fixture = TestBed.createComponent(MenuFooterTabsComponent);
  fixture.detectChanges();
  const buttons = [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')];
  expect(buttons.map(button => button.ariaLabel)).toEqual(labels);
});
