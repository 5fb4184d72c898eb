import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserPoints } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { LoginFirstComponent } from '../login-first';

type PointsStatus = keyof NonNullable<UserPoints['pointsSystem']>;

/** Rows of the balance. Rows without `alwaysShown` are hidden if the customer has no points of that status. */
const rows: { status: PointsStatus; text: string; alwaysShown?: boolean }[] = [
  { status: 'active', text: 'active-points', alwaysShown: true },
  { status: 'pending', text: 'pending-points' },
  { status: 'used', text: 'redeemed-points', alwaysShown: true },
  { status: 'expired', text: 'expired-points' },
  { status: 'canceled', text: 'canceled-points' },
  { status: 'total', text: 'total-points', alwaysShown: true },
];

/** The customer's points, summed by status. */
@Component({
  selector: 'app-profile',
  imports: [LoginFirstComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (state.user()) {
      <dl>
        @for (row of visibleRows(); track row.status) {
          <div>
            <dt>{{ 'points.profile.' + row.text | translate }}</dt>
            <dd>{{ points()[row.status] ?? 0 }}</dd>
          </div>
        }
      </dl>
    } @else {
      <app-login-first text="points.history.first-login" />
    }
  `,
  styles: `
    dl {
      margin: 0;
      padding: 0 var(--space-4);
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);
    }

    div {
      display: flex;
      justify-content: space-between;
      padding: var(--space-4) 0;

      + div {
        border-top: 1px solid var(--line);
      }
    }

    dd {
      margin: 0;
      font-weight: 700;
    }
  `,
})
export class ProfileComponent {
  protected readonly state = injectState();
  protected readonly points = this.state.select(({ points }) => points.userPoints?.pointsSystem ?? {});
  protected readonly visibleRows = computed(() =>
    rows.filter(({ status, alwaysShown }) => alwaysShown || !!this.points()[status]),
  );
}
