import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { registerCheckoutValidator } from '../../core/store/checkout-validators';
import { injectState } from '../../core/store/state';
import { injectNameForm } from '../../customer/record/name-form';
import { LoginButtonComponent } from '../../customer/sign-in/login-button';
import { injectWasPressed } from '../../ui/autofocus';
import { AutosaveFieldsComponent } from '../../ui/autosave-fields';

const keyPrefix = 'cart.cart-components.customer-info';

/** Name of the customer, or the login button for guests. */
@Component({
  selector: 'app-customer-info',
  imports: [AutosaveFieldsComponent, LoginButtonComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { id: 'customer-info' },
  template: `
    @if (state.user()) {
      <app-autosave-fields
        [title]="title()"
        [form]="form"
        [fields]="form.fields"
        [valid]="!missingNames().length"
        [focused]="wasLoginPressed()"
      />
    } @else {
      <h3 [class.invalid]="!isLoading()">{{ title() }}</h3>
      <app-login-button
        [class.round]="isBookingApp()"
        [class.loading]="isLoading()"
        (click)="wasLoginPressed.set(true)"
      />
    }
  `,
  styles: `
    :host {
      display: block;
    }

    h3 {
      margin-bottom: var(--space-3);
    }

    .invalid {
      color: var(--ion-color-danger);
    }

    /* Reserves the height of the name fields, which may replace the button once the login state is known. */
    .loading {
      min-height: 56px;
    }

    .round {
      --buttonsBorderRadius: var(--round);
    }
  `,
})
export class CustomerInfoComponent {
  protected readonly state = injectState();
  private readonly translateService = inject(TranslateService);
  protected readonly isBookingApp = this.state.isBookingApp;

  /** True until the login state is known. */
  protected readonly isLoading = computed(() => this.state.visitor() === 'unknown');
  /**
   * True after a click on the login button. After the login, the name field that replaces the button receives the
   * focus.
   */
  protected readonly wasLoginPressed = injectWasPressed('app-login-button');
  protected readonly form = injectNameForm({ firstName: `${keyPrefix}.firstname`, lastName: `${keyPrefix}.lastname` });
  protected readonly missingNames = computed(() => {
    const { firstName, lastName } = this.form.values();
    return [!firstName?.trim() && 'first', !lastName?.trim() && 'last'].filter(name => !!name);
  });

  protected readonly title = computed(() => {
    this.translateService.currentLang();
    const title: string = this.translateService.instant(`${keyPrefix}.customer-delivery-info`);
    return [title, this.state.user()?.mobile].filter(Boolean).join(': ');
  });

  constructor() {
    registerCheckoutValidator('customer-info', () => {
      if (this.state.user())
        return { errorMessages: this.missingNames().map(name => `${keyPrefix}.please-type-${name}-name`) };
      const purpose = this.isBookingApp() ? 'reservation' : 'order';
      return { errorMessages: [`${keyPrefix}.you-must-login-to-complete-${purpose}`], modal: 'loginModal' };
    });
  }
}
