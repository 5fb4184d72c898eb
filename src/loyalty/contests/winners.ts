import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe, translate } from '@ngx-translate/core';
import type { Contest } from '../../core/records/contest';
import { PopupShellComponent } from '../../ui/popup-shell';
import { maskedMobile } from './contest-rules';

@Component({
  selector: 'app-contest-winners-modal',
  imports: [PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="contest().title + ' - ' + numbersLabel()">
      <ol>
        @for (winner of winners(); track $index) {
          <li>
            <h3>
              {{ 'loyaltySystem.winner.place' | translate: { place: $index + 1 } }}
              {{ 'loyaltySystem.lottery_number' | translate }} <b>#{{ winner.lottery_number }}</b>
            </h3>
            <p>{{ maskedMobile(winner.mobile) }}</p>
            <p>{{ winner.gift }}</p>
          </li>
        }
      </ol>
    </app-popup-shell>
  `,
  styles: `
    ol {
      display: grid;
      gap: var(--space-3);
      max-width: 350px;
      margin: 0 auto;
      padding: var(--space-2) 0 0;
      list-style: none;
    }

    li {
      padding: var(--space-3) var(--space-4);
      border: 1px solid var(--line);
      border-radius: var(--corner);
    }

    h3 {
      display: flex;
      align-items: baseline;
      justify-content: space-between;
      font-size: var(--type-s);
    }

    b {
      color: var(--accent-text);
      font-size: var(--type-l);
    }

    p {
      color: var(--text-soft);
    }
  `,
})
export class ContestWinnersModalComponent {
  readonly contest = input.required<Contest>();

  protected readonly numbersLabel = translate('loyaltySystem.winner_lottery_numbers');
  protected readonly winners = computed(() => this.contest().winners?.filter(({ type }) => type.startsWith('winner')));
  protected readonly maskedMobile = maskedMobile;
}
