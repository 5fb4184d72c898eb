import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { filter } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import type { ApiResult } from '../../core/records/api-result';
import type { Contest } from '../../core/records/contest';
import { SetActiveContestCustomerDraws, SetGroupContests, SetLatestContestWinners } from '../../core/store/loyalty';
import { selectGroup, selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { CustomerLists, onReconnect } from '../../customer/lists/customer-lists';
import { injectListLoader } from '../../customer/lists/list-loader';
import { injectDialogs } from '../../ui/dialogs';
import { activeContest } from './contest-rules';

/** Loads the group's contests and the customer's entries in them. */
@Injectable({ providedIn: 'root' })
export class ContestLists {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly customerLists = inject(CustomerLists);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  /** `contest_id` of the running contest, whose entries are kept in the state. */
  private activeContestId?: string;

  /** Loads the contests. Reports failures only on the contests page and in the loyalty app. */
  readonly list = injectListLoader(
    async () => {
      const response = await this.fetchContests();
      return response?.success || this.isContestPageOpen() ? response : undefined;
    },
    // Truthy if an alert has to report that the server is unreachable. A contests page without contests needs no alert,
    // because it shows the error in place of the list.
    () => this.state.now(({ loyaltySystem }) => loyaltySystem.groupContests) || !this.router.url.includes('contests'),
  );

  /** Loads the contests, the latest winners and the customer's entries in the running contest. */
  loadContests(): Promise<void> {
    return this.list.load();
  }

  /**
   * Loads the customer's entries in a contest; resolves with null if the server is unreachable. Only the entries in the
   * running contest are stored in the state.
   */
  loadEntries(contest_id: string, { winners_fileName = null, status = null }: Partial<ContestResults> = {}) {
    return this.customerLists.load(
      `draws of ${contest_id}`,
      () => this.data.fetchCustomerDraws({ contest_id, winners_fileName, status }),
      ({ customerDraws }) =>
        customerDraws && contest_id === this.activeContestId ? [new SetActiveContestCustomerDraws(customerDraws)] : [],
    );
  }

  private async fetchContests(): Promise<ApiResult | null | undefined> {
    const now = Date.now();
    const { group = '' } = this.state.group() ?? {};
    const response = await this.data.fetchGroupContests({ group }).catch(() => null);
    if (!response) return null;
    if (!response.success) return this.showRefusal(response);

    // A response without `contests` leaves the list as it was.
    const knownContests = this.state.now(({ loyaltySystem }) => loyaltySystem.groupContests) ?? [];
    const { latestContestWinners, contests = knownContests } = response;
    if (latestContestWinners?.length) this.state.dispatch(new SetLatestContestWinners(latestContestWinners));
    this.state.dispatch(new SetGroupContests(contests));
    this.activeContestId = activeContest(contests, now)?.contest_id;
    const isSignedIn = this.state.now(({ auth }) => auth.qv_token);
    return this.activeContestId && isSignedIn ? this.loadEntries(this.activeContestId) : response;
  }

  /** Returns whether the contests page or the loyalty app is open. Other pages don't report failures. */
  private isContestPageOpen() {
    return /contests|loyalty/.test(this.router.url);
  }

  private showRefusal(response: ApiResult) {
    if (!this.isContestPageOpen()) return undefined;
    const reason = this.dialogs.serverMessage(response);
    if (response.comment_id) {
      void this.dialogs.alert('cant-load-contests', { header: reason, backdropDismiss: false });
    } else void this.dialogs.toast(reason, { duration: 5000, buttons: [{ text: 'OK', role: 'cancel' }] });
    return undefined;
  }
}

type ContestResults = { [K in 'winners_fileName' | 'status']: Contest[K] | null };

/** Loads the contests for a page. Loads them again when the customer signs in or out, and after a lost connection. */
export function injectContestLists(): ContestLists {
  const lists = inject(ContestLists);
  const state = injectState();
  state
    .watch(state => selectGroup(state)?.contestSystemEnabled && (state.auth.user?.customer_id ?? selectVisitor(state)))
    .pipe(filter(visitor => !!visitor && visitor !== 'unknown'))
    .subscribe(() => void lists.loadContests());
  onReconnect(() => state.now(selectGroup)?.contestSystemEnabled && lists.loadContests());
  return lists;
}
