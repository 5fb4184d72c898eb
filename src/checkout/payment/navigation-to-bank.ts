import { ChangeDetectionStrategy, Component, ElementRef, OnInit, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, fromEvent, merge, switchMap } from 'rxjs';
import { serverTime } from '../../core/server-time';
import type { AppState } from '../../core/store/root';
import { selectOrder } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { resumed } from '../../platform/app';
import { inAppPageClosed, openInAppPage } from '../../platform/browser';
import { nativePlatform } from '../../platform/native-platform';
import { AnimationComponent } from '../../ui/animation';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { PopupShellComponent } from '../../ui/popup-shell';
import { type Payable, paymentProblem } from './payable';
import { PaymentStatus } from './payment-check';

/** Statuses of orders and reservations that need no online payment any more. */
const paidStatuses: Record<'order' | 'reservation', string[]> = {
  order: ['pending', 'accepted', 'processing', 'complete'],
  reservation: ['pending', 'accepted', 'complete'],
};

/** Stays open in the app while the customer pays on a bank's page in another window. */
@Component({
  selector: 'app-navigation-to-bank-modal',
  imports: [AnimationComponent, IonButton, IconComponent, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="popups.navigation-to-bank-modal.title">
      <app-animation name="navigation-to-bank-lottie" [width]="150" />
      @if (isBlocked()) {
        <h3>{{ keyPrefix + 'ready' | translate }}</h3>
      } @else {
        <h3 aria-live="polite">{{ statusText() | translate }}</h3>
        @if (isNative) {
          <p>{{ keyPrefix + 'if-you-have-a-problem-press-try-again' | translate }}</p>
        } @else {
          <p>{{ keyPrefix + 'please-check-this-if-you-have-a-problem' | translate }}</p>
          <ul>
            @for (hint of hints; track hint) {
              <li>
                <app-icon style="color: var(--ion-color-success)" src="assets/icons/check.svg" />
                {{ keyPrefix + hint | translate }}
              </li>
            }
          </ul>
        }
      }
      <ion-button slot="footer" [disabled]="statusText() === checkingText" (click)="openByTap()">{{
        buttonText() | translate
      }}</ion-button>
    </app-popup-shell>
  `,
  styles: `
    h3 {
      margin-bottom: var(--space-4);
      text-align: center;
    }

    p {
      color: var(--text-soft);
    }

    ul {
      display: grid;
      gap: var(--space-2);
      margin: var(--space-3) 0 0;
      padding: 0;
      list-style: none;
    }

    li {
      display: flex;
      gap: var(--space-2);
    }

    app-icon {
      flex: none;
      font-size: 20px;
    }
  `,
})
export class NavigationToBankModalComponent implements OnInit {
  /** Id of the order, or `res_id` of the reservation; `undefined` if a card is saved without a payment. */
  readonly order_id = input<string>();
  readonly store_id = input.required<string>();
  readonly bank_link = input.required<string>();
  readonly type = input<'order' | 'reservation'>('order');

  readonly popup = injectPopup();
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly paymentStatus = inject(PaymentStatus);
  protected readonly isNative = !!nativePlatform();
  protected readonly keyPrefix = 'popups.navigation-to-bank-modal.';
  private readonly navigatingText = `${this.keyPrefix}navigating-to-safe-bank-enviroment`;
  protected readonly checkingText = 'payments.under-way';
  protected readonly statusText = signal(this.navigatingText);
  protected readonly hints = [
    'disable-extensions-like-adblock',
    'you-have-enable-popups-and-redirects-in-your-browser',
  ];

  /** True if the browser has blocked the bank's page. It then opens only after a tap on the button. */
  protected readonly isBlocked = signal(false);
  protected readonly buttonText = computed(() => {
    if (!this.isBlocked()) return `${this.keyPrefix}try-again`;
    return this.order_id() ? 'popups.send-order-and-pay-popup.send-order-button' : 'payment-cards.add-card';
  });

  constructor() {
    merge(fromEvent(window, 'focus'), resumed, inAppPageClosed)
      .pipe(
        // If the bank's page was blocked, the customer has not paid yet, so there is nothing to check.
        filter(() => !!this.order_id() && !this.isBlocked()),
        switchMap(() => {
          this.statusText.set(this.checkingText);
          this.paymentStatus.markLeftForBank();
          return this.paymentStatus.poll(this.payable());
        }),
        takeUntilDestroyed(),
      )
      .subscribe(problem => this.statusText.set(problem ?? `${this.keyPrefix}nothing-paid-yet`));
  }

  ngOnInit() {
    // Waits until this popup is open. The bank's page would otherwise interrupt other popups that are still closing.
    this.host.closest('ion-modal')?.addEventListener('ionModalDidPresent', () => void this.openPage(), { once: true });
    this.state
      .watch(state => this.isPaid(state))
      .pipe(filter(Boolean))
      .subscribe(() => this.popup.close());
  }

  private payable(): Payable {
    return { type: this.type(), order_id: this.order_id(), store_id: this.store_id() };
  }

  private async openPage() {
    if (await openInAppPage(this.bank_link(), { onlyInTab: true })) this.paymentStatus.markLeftForBank();
    else this.isBlocked.set(true);
  }

  /** Opens the bank's page. Don't `await` anything before: browsers block pages that don't open right after a tap. */
  protected openByTap() {
    const problem = this.state.now(state => paymentProblem(this.payable(), state, serverTime()));
    if (problem) {
      this.popup.close();
      return void this.dialogs.alert(problem);
    }
    // The bank's page should open now. In case it doesn't, this popup shows hints.
    this.isBlocked.set(false);
    this.statusText.set(this.navigatingText);
    this.paymentStatus.markLeftForBank();
    void openInAppPage(this.bank_link());
  }

  private isPaid(state: AppState): boolean {
    const [order_id, store_id] = [this.order_id(), this.store_id()];
    if (this.type() === 'reservation') {
      const reservation = state.reservations.reservations?.find(
        reservation => reservation.res_id === order_id && reservation.store_id === store_id,
      );
      return paidStatuses.reservation.includes(reservation?.res_status ?? '');
    }
    const order = selectOrder({ order_id, store_id })(state);
    // The bank has accepted the payment and confirms it later. Paying again would charge the customer twice.
    const isPromised = order?.status === 'processingPayment' && !!order.payment_id;
    return isPromised || paidStatuses.order.includes(order?.status ?? '');
  }
}
