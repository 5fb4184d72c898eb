import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { interval, map, startWith } from 'rxjs';
import type { Timestamp } from '../../core/records/scalars';
import { countdown, isExpired, secondsLeft } from '../../ui/dates/time-left';
import { ScanCodeComponent } from '../../ui/scan-code';

/** Code that the kiosk scans, with its remaining time. Once the code has expired, a button renews it. */
@Component({
  selector: 'app-kiosk-code',
  imports: [ScanCodeComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (code(); as code) {
      <app-scan-code [code]="code" [size]="170" [class.expired]="!isValid()" />
      @if (isValid()) {
        <p>
          {{ label() | translate }}: <b>{{ code }}</b>
        </p>
      }
    }
    @if (validUntil()) {
      @if (!isExpired()) {
        <div class="box">
          <small>{{ 'kiosk-page.password-expires-in' | translate }}</small>
          <span role="timer">{{ remainingTime() }}</span>
        </div>
      } @else {
        <button type="button" class="box" (click)="renew.emit()">{{ 'kiosk-page.renew-password' | translate }}</button>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
      justify-items: center;
      text-align: center;
    }

    .expired {
      opacity: 0.3;
    }

    b {
      font-size: var(--type-l);
    }

    .box {
      display: grid;
      place-items: center;
      min-width: 120px;
      min-height: 44px;
      padding: var(--space-1) var(--space-3);
      border: 1px solid var(--words, var(--ion-color-danger));
      border-radius: var(--corner);
      background: none;
      font-variant-numeric: tabular-nums;
      font-weight: 600;
    }

    small {
      color: var(--words, var(--ion-color-danger));
    }

    button {
      cursor: pointer;
    }
  `,
})
export class KioskCodeComponent {
  readonly code = input<string | null>();
  readonly validUntil = input<Timestamp | null>();
  readonly neverExpires = input(false, { transform: booleanAttribute });
  readonly label = input('kiosk-page.qr-code');

  /** Emits when the customer taps the button for a new code. */
  readonly renew = output();

  /** Reads the clock every second instead of counting down, because timers stop while a phone sleeps. */
  private readonly now = toSignal(
    interval(1000).pipe(
      startWith(0),
      map(() => Date.now()),
    ),
    { requireSync: true },
  );
  protected readonly isExpired = computed(() => isExpired(this.validUntil(), this.now()));
  protected readonly isValid = computed(() => this.neverExpires() || !this.isExpired());
  protected readonly remainingTime = computed(() => countdown(secondsLeft(this.validUntil(), this.now())));
}
