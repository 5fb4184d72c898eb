import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { injectCustomerListLoader } from '../../customer/lists/list-loader';
import { ListStatusComponent } from '../../customer/lists/list-status';
import { PageComponent } from '../../frame/page';
import { SegmentComponent } from '../../ui/segment';
import { HistoryComponent } from './history';
import { ProfileComponent } from './profile';
import { RewardsComponent } from './rewards';
import { RulesComponent } from './rules';

const tabs = [
  { value: 'rules', label: 'points.gather' },
  { value: 'rewards', label: 'points.gifts' },
  { value: 'history', label: 'points.history-title' },
  { value: 'profile', label: 'points.profile-title' },
];

/** Points page with tabs for rules, rewards, history and balance. */
@Component({
  selector: 'app-points',
  imports: [
    HistoryComponent,
    ListStatusComponent,
    PageComponent,
    ProfileComponent,
    RewardsComponent,
    RulesComponent,
    SegmentComponent,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page title="pages.points" screen="points" [back]="isLoyaltyApp() ? '/loyaltySystem/loyalty-more' : undefined">
      <app-segment [options]="tabs" [value]="tab()" (choose)="tab.set($event)" />
      @if (showsListStatus()) {
        <app-list-status [list]="list" />
      }
      <!-- Hides the content instead of removing it, so that guests who sign in to take a reward can continue. -->
      <div [hidden]="showsListStatus()">
        @switch (tab()) {
          @case ('rules') {
            <app-rules />
          }
          @case ('rewards') {
            <app-rewards />
          }
          @case ('history') {
            <app-history />
          }
          @case ('profile') {
            <app-profile />
          }
        }
      </div>
    </app-page>
  `,
  styles: `
    app-page {
      --page-width: var(--pointsPageMaxWidth);
    }

    app-segment {
      margin-bottom: var(--space-4);
    }
  `,
})
export class PointsPage {
  protected readonly state = injectState();
  private readonly customerLists = inject(CustomerLists);

  protected readonly isLoyaltyApp = computed(() => !!this.state.group()?.only_loyalty_app);
  /** Tab from the URL (`segment`), by default the rewards. The loyalty app ignores it and starts with the history. */
  private readonly requestedTab = toSignal(
    inject(ActivatedRoute).queryParamMap.pipe(map(params => params.get('segment') ?? 'rewards')),
  );
  protected readonly tab = linkedSignal(() => (this.isLoyaltyApp() ? 'history' : this.requestedTab()));
  protected readonly tabs = tabs;
  private readonly isLoaded = this.state.select(({ points }) => !!points.userPoints);
  protected readonly list = injectCustomerListLoader(() => this.customerLists.loadPoints(), this.isLoaded);
  /**
   * True if the page shows that the points are loading or have failed to load, instead of the selected tab's content.
   * An empty list would look as if the points were lost. The rules need no points, so they are always shown.
   */
  protected readonly showsListStatus = computed(
    () =>
      this.state.visitor() !== 'guest' &&
      !this.isLoaded() &&
      this.tab() !== 'rules' &&
      (this.state.visitor() !== 'customer' || this.list.loading() || this.list.failed()),
  );
}
