import { ChangeDetectionStrategy, Component } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { map, of, switchMap, timer } from 'rxjs';
import { injectState } from '../core/store/state';
import { whileVisible } from '../platform/app';

/** Banner that appears once the connection has been lost for five seconds. */
@Component({
  selector: 'app-no-internet-connection',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (isConnectionLost()) {
      <p role="status">{{ 'errorMessages.no_internet_connection' | translate }}</p>
    }
  `,
  styles: `
    p {
      background: var(--ion-color-danger);
      color: var(--ion-color-danger-contrast);
      font-size: var(--type-xs);
      line-height: 20px;
      text-align: center;
    }
  `,
})
export class NoInternetConnectionComponent {
  protected readonly isConnectionLost = toSignal(
    whileVisible(
      injectState().watch(state => state.auth.internetConnectedFlag, { debounce: 300 }),
      true,
    ).pipe(switchMap(isConnected => (isConnected ? of(false) : timer(5000).pipe(map(() => true))))),
  );
}
