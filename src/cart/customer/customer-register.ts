import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { Session } from '../../customer/session/session';
import { LoginPopupsService, cleanNumber } from '../../customer/sign-in/login-popups';
import { Tables } from '../../ordering/dine-in/tables';
import { injectDialogs } from '../../ui/dialogs';

const keyPrefix = 'cart.cart-components.customer-register-only-dine-in';
const accounts = ['order-without-login', 'magic-login'] as const;

/** Lets guests of a table choose between the table's account and their own. */
@Component({
  selector: 'app-customer-register-only-dine-in',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (isVisible()) {
      <h3 id="customer-register-only-dinein">{{ keyPrefix + '.account-info' | translate }}</h3>
      <div role="radiogroup" aria-labelledby="customer-register-only-dinein">
        @for (account of accounts; track account) {
          <label>
            <input type="radio" name="account" [checked]="account === selectedAccount()" (click)="choose(account)" />
            {{ keyPrefix + '.' + account | translate }}
          </label>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    label {
      display: flex;
      gap: var(--space-3);
      align-items: center;
      min-height: 48px;
      cursor: pointer;
    }
  `,
})
export class CustomerRegisterOnlyDineInComponent {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly session = inject(Session);
  private readonly loginPopups = inject(LoginPopupsService);
  private readonly tables = inject(Tables);

  private readonly hasTableAccount = this.state.select(
    ({ deliveryMethodAddress: { dineIn, selectedDineInTable } }) => !!dineIn && !!selectedDineInTable?.connected_mobile,
  );
  private readonly usesTableAccount = computed(() => !!this.state.user()?.only_dinein);
  /**
   * True for guests who use the table's account. Stays true after they sign out of that account, so that they can
   * return to it.
   */
  protected readonly isVisible = computed(
    () => this.usesTableAccount() || (this.hasTableAccount() && ['guest', 'unknown'].includes(this.state.visitor())),
  );
  protected readonly selectedAccount = linkedSignal<(typeof accounts)[number]>(() =>
    this.state.visitor() === 'guest' ? 'magic-login' : 'order-without-login',
  );
  protected readonly accounts = accounts;
  protected readonly keyPrefix = keyPrefix;

  protected async choose(account: (typeof accounts)[number]) {
    this.selectedAccount.set(account);
    if (account === 'magic-login') {
      await this.loginPopups.promptNumber('', mobile => this.signIn(mobile));
      if (this.usesTableAccount()) this.selectedAccount.set('order-without-login');
    } else if (!this.usesTableAccount()) {
      await this.tables.signInAgain();
      if (this.state.visitor() === 'guest') this.selectedAccount.set('magic-login');
    }
  }

  private signIn(typedNumber: string) {
    const mobile = cleanNumber(typedNumber);
    if (mobile) {
      this.session.signOut({ keepDelivery: true });
      this.loginPopups.openLogin(mobile);
    } else void this.dialogs.toast('popups.magic-login-popup.please-enter-your-mobile');
    return !!mobile;
  }
}
