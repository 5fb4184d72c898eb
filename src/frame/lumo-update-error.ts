import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../core/store/state';

/**
 * Banner after a failed live update of the phone app. Hidden while there is no connection, because
 * `NoInternetConnectionComponent` shows its banner then.
 */
@Component({
  selector: 'app-lumo-update-error',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (hasFailed()) {
      <p role="status">{{ 'errorMessages.app-did-not-start-properly-please-restart' | translate }}</p>
    }
  `,
  styles: `
    p {
      display: grid;
      place-items: center;
      min-height: 40px;
      padding: 0 var(--space-4);
      background: var(--ion-color-canceled);
      color: white;
      text-align: center;
    }
  `,
})
export class LumoUpdateErrorComponent {
  protected readonly hasFailed = injectState().select(
    ({ auth }) => auth.lumoUpdateErrorFlag !== null && auth.internetConnectedFlag,
  );
}
