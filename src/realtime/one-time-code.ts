import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { NewCustomer } from '../core/records/customer';
import { SetNewCustomer } from '../core/store/auth';
import { injectState } from '../core/store/state';
import { injectPopup } from '../ui/dialogs';

// TODO(land): the proper popup
@Component({
  selector: 'app-one-time-code',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <input #code inputmode="numeric" maxlength="6" aria-label="code" />
    <button type="button" (click)="submit(code.value)">OK</button>
  `,
})
export class OneTimeCodeComponent {
  readonly newCustomer = input.required<NewCustomer>();
  readonly popup = injectPopup();
  private readonly state = injectState();

  protected submit(password: string) {
    this.state.dispatch(new SetNewCustomer({ ...this.newCustomer(), password, firebase_id_token: null }));
    this.popup.close();
  }
}
