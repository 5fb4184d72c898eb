import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  booleanAttribute,
  inject,
  input,
  output,
} from '@angular/core';
import { injectState } from '../../core/store/state';
import { type CheckOptions, type RecaptchaCheck, PhoneVerification } from '../../platform/phone-verification';

/** Renders the reCAPTCHA. Stays empty if the group verifies phone numbers without one. */
@Component({
  selector: 'app-recaptcha-widget',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '',
  styles: `
    :host {
      display: grid;
      /* The reCAPTCHA box is 304px wide: on small phones it extends into the popup's padding, evenly on both sides. */
      justify-content: center;
      min-width: 0;
      min-height: 70px;
    }

    :host(:has(> :empty)) {
      display: none;
    }
  `,
})
export class RecaptchaWidgetComponent {
  /** True to show a box that every visitor has to tick. Otherwise only suspicious visitors see a challenge. */
  readonly visible = input(false, { transform: booleanAttribute });

  /** Emits when the reCAPTCHA can be solved. Emits `undefined` if the group has none. */
  readonly ready = output<RecaptchaCheck | undefined>();
  readonly solved = output<string>();
  /** Emits when the solution has expired and a new reCAPTCHA is loading. */
  readonly lapsed = output();
  readonly failed = output();

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly verification = inject(PhoneVerification);

  constructor() {
    const state = injectState();
    afterRenderEffect(() => {
      void this.render({ visible: this.visible(), dark: state.isDark(), language: state.language() });
    });
  }

  /** Renders a new reCAPTCHA. Ignores events of the former reCAPTCHA, whose container is no longer connected. */
  private async render(options: CheckOptions) {
    const container = document.createElement('div');
    this.host.replaceChildren(container);
    const events = {
      solved: (token: string) => {
        if (container.isConnected) this.solved.emit(token);
      },
      lapsed: () => {
        if (!container.isConnected) return;
        this.lapsed.emit();
        void this.render(options);
      },
    };
    try {
      const service = await this.verification.load();
      if (!service) throw new Error('The group has no "webFirebase.apiKey", without which nobody can be checked');
      const check = await service.renderCheck?.(container, options, events);
      if (container.isConnected) this.ready.emit(check);
    } catch (error) {
      console.error(error);
      if (container.isConnected) this.failed.emit();
    }
  }
}
