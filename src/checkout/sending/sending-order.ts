import { ChangeDetectionStrategy, Component, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { timer } from 'rxjs';
import { LoaderComponent } from '../../ui/loader';
import { setPopupLabel } from '../../ui/popup-shell';

/** Popup that blocks the app until the result of an order or reservation is known. */
@Component({
  selector: 'app-sending-order',
  imports: [LoaderComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-loader />
    <p role="status">{{ keyPrefix() + (isSlow() ? 'still-sending' : 'sending') | translate }}</p>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      padding: var(--space-2) var(--space-4) var(--space-6);
    }

    p {
      font-weight: 600;
      text-align: center;
      text-wrap: balance;
    }
  `,
})
export class SendingOrderComponent {
  readonly keyPrefix = input('popups.sending-order.');
  protected readonly isSlow = signal(false);

  constructor() {
    setPopupLabel(() => `${this.keyPrefix()}sending`);
    timer(8000)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.isSlow.set(true));
  }
}
