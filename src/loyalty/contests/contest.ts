import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslatePipe } from '@ngx-translate/core';
import { orderBy } from 'es-toolkit';
import type { Contest, ContestDrawsResponse } from '../../core/records/contest';
import { injectState } from '../../core/store/state';
import { injectCustomerListLoader } from '../../customer/lists/list-loader';
import { ListStatusComponent } from '../../customer/lists/list-status';
import { EmptyComponent } from '../../ui/empty';
import { PopupShellComponent } from '../../ui/popup-shell';
import { MarkupPipe } from '../../ui/texts/markup';
import { LoginFirstComponent } from '../login-first';
import { StoreDatePipe } from '../store-date';
import { ContestLists } from './contest-lists';
import { lotteryResult } from './contest-rules';

/** Details of a contest, with the customer's entries and lottery numbers. */
@Component({
  selector: 'app-contest-modal',
  imports: [
    EmptyComponent,
    IonBadge,
    ListStatusComponent,
    LoginFirstComponent,
    MarkupPipe,
    PopupShellComponent,
    StoreDatePipe,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './contest.html',
  styleUrl: './contest.scss',
})
export class ContestModalComponent {
  readonly contest = input.required<Contest>();

  protected readonly state = injectState();
  private readonly lists = inject(ContestLists);
  /** Null until the entries have loaded. Resets when another customer signs in. */
  private readonly response = linkedSignal<string | undefined, ContestDrawsResponse | null>({
    source: this.state.select(({ auth }) => auth.user?.customer_id),
    computation: () => null,
  });
  protected readonly list = injectCustomerListLoader(
    async () => {
      const contest = this.contest();
      const response = await this.lists.loadEntries(contest.contest_id, contest);
      if (response?.success) this.response.set(response);
      return response;
    },
    () => this.response(),
  );

  protected readonly entries = computed(() => {
    const response = this.response();
    return response && orderBy(response.customerDraws ?? [], ['timestamp'], ['desc']);
  });
  protected readonly lotteryNumbers = computed(() =>
    (this.response()?.customer_lottery_numbers ?? []).map(({ lottery_number: number }) => ({
      number,
      result: lotteryResult(number, this.contest()),
    })),
  );
  protected readonly winningNumbers = computed(() => this.lotteryNumbers().filter(({ result }) => result === 'winner'));
  protected readonly alternates = computed(() => this.lotteryNumbers().filter(({ result }) => result === 'alternate'));
  protected readonly hasWinners = computed(() => this.contest().winners?.some(({ type }) => type.startsWith('winner')));
}
