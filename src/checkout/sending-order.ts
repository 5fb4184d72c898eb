import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { timer } from 'rxjs';
import { LoaderComponent } from '../ui/loader';

/** Lies over everything until it is known what has become of an order. */
@Component({
  selector: 'app-sending-order',
  imports: [LoaderComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-loader />
    <p role="status">{{ 'popups.sending-order.' + (slow() ? 'still-sending' : 'sending') | translate }}</p>
  `,
  styles: `
    :host {
      display: grid;
      flex: 1;
      gap: var(--space-2);
      place-content: center;
      justify-items: center;
      padding: var(--space-4);
    }

    p {
      max-width: 300px;
      padding: var(--space-3) var(--space-4);
      border-radius: var(--corner);
      background: var(--surface);
      font-weight: 600;
      text-align: center;
    }
  `,
})
export class SendingOrderComponent {
  protected readonly slow = signal(false);

  constructor() {
    timer(8000)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.slow.set(true));
  }
}
