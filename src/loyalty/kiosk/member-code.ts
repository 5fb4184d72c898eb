import { ChangeDetectionStrategy, Component } from '@angular/core';
import { SetTriggerRenewTokenTimestamp } from '../../core/store/auth';
import { injectState } from '../../core/store/state';
import { KioskCodeComponent } from './kiosk-code';

/** By this code the kiosk knows the customer. */
@Component({
  selector: 'app-member-code',
  imports: [KioskCodeComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-kiosk-code
      [code]="user()?.kiosk_one_time_password"
      [until]="user()?.kiosk_expiration_timestamp"
      (renew)="triggerRenewToken()"
    />
  `,
})
export class MemberCodeComponent {
  private readonly state = injectState();
  protected readonly user = this.state.user;

  protected triggerRenewToken() {
    this.state.dispatch(new SetTriggerRenewTokenTimestamp(`${Date.now()}`));
  }
}
