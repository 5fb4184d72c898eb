import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { SetNewCustomer } from '../core/store/auth';
import { injectState } from '../core/store/state';

// TODO(land): the proper popup
@Component({
  selector: 'app-mobile-number',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <input #mobile type="tel" aria-label="mobile" [value]="customerMobile()" />
    <button type="button" (click)="submit(mobile.value)">OK</button>
  `,
})
export class MobileNumberComponent {
  readonly resend = input(false);
  readonly customerMobile = input('');
  private readonly state = injectState();

  protected submit(typed: string) {
    const mobile = typed.replace(/\s/g, '');
    this.state.dispatch(new SetNewCustomer({ gateway: 'sms', mobile, createOneTimePass: true }));
  }
}
