import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { Subject, debounceTime, filter } from 'rxjs';
import type { PendingSignIn } from '../../core/records/customer';
import { SetNewCustomer } from '../../core/store/auth';
import { selectPlatform } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { PhoneVerification } from '../../platform/phone-verification';
import { AutofocusDirective } from '../../ui/autofocus';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { Spinner } from '../../ui/spinner';
import { AnalyticsService } from '../analytics/analytics';
import { LoginFrameComponent } from './login-frame';
import { LoginPopupsService, withLatinDigits } from './login-popups';

const digitsIn = (text: string) => withLatinDigits(text).replace(/\D/g, '');

/**
 * Asks for the code that was sent to the customer's number. Stays open until the code is accepted, so that a wrong one
 * can be corrected.
 */
@Component({
  selector: 'app-magic-login-confirmation',
  imports: [
    AutofocusDirective,
    IconComponent,
    IonButton,
    Spinner,
    LoginFrameComponent,
    NgTemplateOutlet,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.sheet]': 'isBookingApp()' },
  templateUrl: './magic-login-confirmation.html',
  styleUrl: './magic-login-confirmation.scss',
})
export class MagicLoginConfirmationComponent {
  readonly pendingSignIn = input.required<PendingSignIn>();

  protected readonly code = signal('');
  protected readonly isLoading = signal(false);
  protected readonly isComplete = computed(() => this.code().length === 6);

  private readonly state = injectState();
  protected readonly isBookingApp = this.state.isBookingApp;
  private readonly dialogs = injectDialogs();
  private readonly analytics = inject(AnalyticsService);
  private readonly verification = inject(PhoneVerification);
  private readonly popup = injectPopup();
  protected readonly loginPopups = inject(LoginPopupsService);
  protected readonly problem = this.loginPopups.problem;
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  /** Emits functions that send the typed code or request a new one. After quick taps, only the last function runs. */
  private readonly nextRequest = new Subject<() => void>();
  /** Closes the popup when the customer uses another window to sign in. */
  private readonly signInSubscription = this.state
    .watch(state => state.auth.user)
    .pipe(filter(Boolean))
    .subscribe(() => {
      void this.dialogs.alert('popups.magic-login-confirmation.you-are-connect', { header: 'homepage.magic-login' });
      this.popup.close();
    });

  constructor() {
    this.nextRequest.pipe(debounceTime(100), takeUntilDestroyed()).subscribe(request => request());
    // Selects the wrong code, so that typing replaces it.
    afterRenderEffect(() => {
      if (!this.problem()) return;
      this.field().nativeElement.focus();
      this.field().nativeElement.select();
    });
  }

  /**
   * Handles typed and pasted digits. Six digits at once replace the former code, wherever the caret is. After an error,
   * even a single digit replaces the wrong code.
   */
  protected type(field: HTMLInputElement, event: Event) {
    const addedDigits = digitsIn((event as InputEvent).data ?? '');
    const isNewCode = addedDigits && (this.problem() || addedDigits.length >= 6);
    this.code.set((isNewCode ? addedDigits : digitsIn(field.value)).slice(0, 6));
    field.value = this.code();
    this.problem.set('');
  }

  protected async submit() {
    if (!this.isComplete() || this.isLoading()) return;
    this.analytics.report('submit_password_button');
    this.isLoading.set(true);
    try {
      const firebase_id_token = await this.verification.confirm(this.code());
      this.nextRequest.next(() => this.submitCode(firebase_id_token));
    } catch (error) {
      this.problem.set((error as Error).message);
    }
    this.isLoading.set(false);
  }

  protected resend = () => this.nextRequest.next(() => this.requestNewCode());

  private submitCode(firebase_id_token: string | null) {
    // Stops listening for a sign-in in another window, since the next sign-in comes from this popup.
    this.signInSubscription.unsubscribe();
    this.state.dispatch(new SetNewCustomer({ ...this.pendingSignIn(), password: this.code(), firebase_id_token }));
  }

  /** Requests a new code. Browsers need another reCAPTCHA for it, so they return to the popup for the number. */
  private requestNewCode() {
    const { mobile } = this.pendingSignIn();
    const isBrowser = this.state.now(selectPlatform) === 'browser';
    const request = isBrowser
      ? { ...this.pendingSignIn(), password: null, resend: true }
      : { mobile, createOneTimePass: true };
    this.state.dispatch(new SetNewCustomer({ gateway: 'sms', ...request }));
    if (isBrowser) this.popup.close();
  }
}
