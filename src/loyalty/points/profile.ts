import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserPoints } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { LoginFirstComponent } from '../login-first';

type Kind = keyof NonNullable<UserPoints['pointsSystem']>;

/** Some kinds have a row only when there are any. */
const rows: { kind: Kind; text: string; always?: boolean }[] = [
  { kind: 'active', text: 'active-points', always: true },
  { kind: 'pending', text: 'pending-points' },
  { kind: 'used', text: 'redeemed-points', always: true },
  { kind: 'expired', text: 'expired-points' },
  { kind: 'canceled', text: 'canceled-points' },
  { kind: 'total', text: 'total-points', always: true },
];

/** What has become of all the customer's points. */
@Component({
  selector: 'app-profile',
  imports: [LoginFirstComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (state.user()) {
      <dl>
        @for (row of shown(); track row.kind) {
          <div>
            <dt>{{ 'points.profile.' + row.text | translate }}</dt>
            <dd>{{ points()[row.kind] ?? 0 }}</dd>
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
  protected readonly shown = computed(() => rows.filter(({ kind, always }) => always || !!this.points()[kind]));
}
