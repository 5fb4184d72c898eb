import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { injectCustomerListLoader } from '../../customer/lists/list-loader';
import { ListWaitComponent } from '../../customer/lists/list-status';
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

/** The customer's points: how they come, what they are good for, and what has become of them. */
@Component({
  selector: 'app-points',
  imports: [
    HistoryComponent,
    ListWaitComponent,
    PageComponent,
    ProfileComponent,
    RewardsComponent,
    RulesComponent,
    SegmentComponent,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page title="pages.points" screen="points" [back]="onlyLoyalty() ? '/loyaltySystem/loyalty-more' : undefined">
      <app-segment [options]="tabs" [value]="tab()" (choose)="tab.set($event)" />
      @if (showsListStatus()) {
        <app-list-status [list]="list" />
      }
      <!-- A guest who signs in on the way to a reward goes on from there. -->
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
  private readonly lists = inject(CustomerLists);

  protected readonly onlyLoyalty = computed(() => !!this.state.group()?.only_loyalty_app);
  /** The address may name one; where nothing but points is to be had, their history comes first. */
  private readonly requestedTab = toSignal(
    inject(ActivatedRoute).queryParamMap.pipe(map(params => params.get('segment') ?? 'rewards')),
  );
  protected readonly tab = linkedSignal(() => (this.onlyLoyalty() ? 'history' : this.requestedTab()));
  protected readonly tabs = tabs;
  private readonly isLoaded = this.state.select(({ points }) => !!points.userPoints);
  protected readonly list = injectCustomerListLoader(() => this.lists.loadPoints(), this.isLoaded);
  /** Points that can't be had are not points that are gone. How they are earned can be read without them. */
  protected readonly showsListStatus = computed(
    () =>
      this.state.visitor() !== 'guest' &&
      !this.isLoaded() &&
      this.tab() !== 'rules' &&
      (this.state.visitor() !== 'customer' || this.list.loading() || this.list.failed()),
  );
}
