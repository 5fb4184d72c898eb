import {
  ChangeDetectionStrategy,
  Component,
  Injector,
  afterNextRender,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { type RecaptchaCheck, PhoneVerification } from '../../platform/phone-verification';
import { AutofocusDirective } from '../../ui/autofocus';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { InvalidDirective } from '../../ui/invalid';
import { Spinner } from '../../ui/spinner';
import { LoginFrameComponent } from './login-frame';
import { LoginPopupsService, cleanNumber, withLatinDigits } from './login-popups';
import { RecaptchaWidgetComponent } from './recaptcha-widget';

const textKeys = {
  label: 'popups.firebase-recaptcha-login-modal.mobile',
  example: 'write-here-your-mobile',
  submit: 'add-mobile',
};
const bookingTextKeys = { label: 'reservation-app.your-mobile', example: '6900000000', submit: 'login' };

/**
 * Asks for the mobile number, with a reCAPTCHA. Stays open until the code is sent, since sending needs the reCAPTCHA.
 */
@Component({
  selector: 'app-firebase-recaptcha-login',
  imports: [
    AutofocusDirective,
    InvalidDirective,
    IonButton,
    IonInput,
    Spinner,
    LoginFrameComponent,
    RecaptchaWidgetComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './firebase-recaptcha-login.html',
  styleUrl: './firebase-recaptcha-login.scss',
})
export class FirebaseRecaptchaLoginComponent {
  /** True if the customer asks for a new code. */
  readonly resend = input(false);
  /** Number that was typed last, so that the customer can correct it. */
  readonly customerMobile = input<string>();
  /** Number to which a code is sent immediately. */
  readonly auto_fill_mobile = input<string>();

  private readonly state = injectState();
  protected readonly isBookingApp = this.state.isBookingApp;
  protected readonly textKeys = computed(() => (this.isBookingApp() ? bookingTextKeys : textKeys));
  /** True if the customer has to tick a reCAPTCHA box first. */
  protected readonly hasCheckbox = computed(() => Boolean(this.state.group()?.recaptchaVerifierCheckbox));
  protected readonly isReady = signal(false);
  /** True once a code can be requested. If there is a box, the customer has ticked it. */
  protected readonly isVerified = signal(false);
  protected readonly mobile = linkedSignal(() => this.auto_fill_mobile() ?? this.customerMobile() ?? '');
  protected readonly canSubmit = computed(
    () => this.isVerified() && (!this.isBookingApp() || this.mobile().length === 10),
  );

  private readonly injector = inject(Injector);
  private readonly popup = injectPopup();
  private readonly dialogs = injectDialogs();
  private readonly loginPopups = inject(LoginPopupsService);
  protected readonly problem = this.loginPopups.problem;
  private readonly verification = inject(PhoneVerification);
  /** True if the number is to be sent as soon as `isVerified` is true. */
  private readonly submitWhenVerified = linkedSignal(
    () => !!this.auto_fill_mobile() || (this.resend() && this.hasCheckbox()),
  );

  protected type(field: { value?: string | number | null }) {
    const typedText = String(field.value ?? '');
    this.mobile.set(this.isBookingApp() ? greekNumber(typedText) : typedText);
    this.submitWhenVerified.set(false);
    field.value = this.mobile();
    this.loginPopups.problem.set('');
  }

  protected handleReady(check?: RecaptchaCheck) {
    this.verification.check = check;
    this.isReady.set(true);
    if (!check || !this.hasCheckbox()) this.handleVerified();
  }

  protected handleSolved() {
    this.loginPopups.problem.set('');
    this.handleVerified();
  }

  protected handleLapsed() {
    this.isReady.set(false);
    this.isVerified.set(false);
  }

  protected handleFailure() {
    this.popup.close();
    void this.dialogs.alertUnreachable();
  }

  protected submit() {
    this.submitWhenVerified.set(!this.isVerified());
    if (!this.canSubmit()) return;
    this.loginPopups.requestCode(this.mobile());
    this.mobile.update(cleanNumber);
  }

  private handleVerified() {
    this.isVerified.set(true);
    // Waits for the field, which marks only errors that occur after it has rendered.
    if (this.submitWhenVerified()) afterNextRender(() => this.submit(), { injector: this.injector });
  }
}

/**
 * Returns the typed digits, ten at most. Removes the country code, which phones include when they fill in the number.
 * Greek mobile numbers begin with 69.
 */
const greekNumber = (typedText: string) =>
  withLatinDigits(typedText)
    .replace(/\D/g, '')
    .replace(/^(00)?30(?=69)/, '')
    .slice(0, 10);
