import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../core/store/state';

/** The newest pages of the phone app could not be had; without a connection another banner says why. */
@Component({
  selector: 'app-lumo-update-error',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (failed()) {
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
  protected readonly failed = injectState().select(
    ({ auth }) => auth.lumoUpdateErrorFlag !== null && auth.internetConnectedFlag,
  );
}
