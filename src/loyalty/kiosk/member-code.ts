import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { SetTriggerRenewTokenTimestamp } from '../../core/store/auth';
import { injectState } from '../../core/store/state';
import { KioskCodeComponent } from './kiosk-code';

/** Code by which the kiosk recognises the customer. */
@Component({
  selector: 'app-member-code',
  imports: [KioskCodeComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-kiosk-code
      [code]="user()?.kiosk_one_time_password"
      [validUntil]="user()?.kiosk_expiration_timestamp"
      [label]="label()"
      (renew)="renewToken()"
    />
  `,
})
export class MemberCodeComponent {
  readonly label = input('kiosk-page.qr-code');

  private readonly state = injectState();
  protected readonly user = this.state.user;

  protected renewToken() {
    this.state.dispatch(new SetTriggerRenewTokenTimestamp(`${Date.now()}`));
  }
}
