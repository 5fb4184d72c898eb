import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { sortBy } from 'es-toolkit';
import { filter } from 'rxjs';
import { SetActiveContestCustomerDraws, SetGroupContests, SetLatestContestWinners } from '../../core/store/loyalty';
import { selectGroup } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { ListStatusComponent } from '../../customer/lists/list-status';
import { PageComponent } from '../../frame/page';
import { EmptyComponent } from '../../ui/empty';
import { LoyaltyContestItemComponent } from './contest-item';
import { ContestLists, injectContestLists } from './contest-lists';
import { countEntries } from './contest-rules';
import { injectFullNamePrompt } from './full-name';

/** Page with the group's contests. As a tab of the loyalty app, it lets `LoyaltySystemComponent` load the contests. */
@Component({
  selector: 'app-loyalty-contests',
  imports: [EmptyComponent, ListStatusComponent, LoyaltyContestItemComponent, PageComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page title="loyaltySystem.loyalty-contests.loyalty-contests" screen="contests" [tabs]="isStandalone">
      @for (contest of contests(); track contest.contest_id) {
        <app-loyalty-contest-item [contest]="contest" [entryCount]="entryCount()" [currentUser]="state.user()" />
      } @empty {
        @if (contests()) {
          <app-empty icon="assets/icons/trophy.svg" text="loyaltySystem.no-contests" />
        } @else {
          <app-list-status [list]="lists.list" />
        }
      }
    </app-page>
  `,
  styles: `
    app-page {
      --page-width: 650px;
    }
  `,
})
export class LoyaltyContestsPage {
  private readonly router = inject(Router);
  protected readonly isStandalone = !this.router.url.startsWith('/loyalty');

  protected readonly state = injectState();
  protected readonly lists = this.isStandalone ? injectContestLists() : inject(ContestLists);
  private readonly loadedContests = this.state.select(({ loyaltySystem }) => loyaltySystem.groupContests);
  /** Sorted by `status`; contests without a status come last. */
  protected readonly contests = computed(() => {
    const contests = this.loadedContests();
    return contests && sortBy(contests, [({ status }) => status ?? '~']);
  });
  protected readonly entryCount = this.state.select(({ loyaltySystem }) =>
    countEntries(loyaltySystem.activeContestDraws),
  );

  constructor() {
    const { state } = this;
    state
      .watch(selectGroup)
      .pipe(filter(group => !!group && !group.contestSystemEnabled))
      .subscribe(() => void this.router.navigateByUrl('/homepage', { replaceUrl: true }));
    const promptForFullName = injectFullNamePrompt();
    state
      .watch(state => selectGroup(state)?.only_loyalty_app && state.auth.user?.customer_id)
      .pipe(filter(Boolean))
      .subscribe(() => void promptForFullName());
    if (!this.isStandalone) return;
    inject(DestroyRef).onDestroy(() =>
      state.dispatch(
        new SetGroupContests(null),
        new SetLatestContestWinners(null),
        new SetActiveContestCustomerDraws(null),
      ),
    );
  }
}
