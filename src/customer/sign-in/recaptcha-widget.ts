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
import { type CheckLook, type PersonCheck, PhoneVerification } from '../../platform/phone-verification';

/** The check that a person is there. Nothing shows where the service has none. */
@Component({
  selector: 'app-recaptcha-widget',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '',
  styles: `
    :host {
      display: grid;
      /* On small phones the box to tick, 304px wide, reaches into the padding of the popup, by the same on both sides. */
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
  /** A box to tick. */
  readonly visible = input(false, { transform: booleanAttribute });

  /** The check waits for the customer, or the group has none. */
  readonly ready = output<PersonCheck | undefined>();
  readonly solved = output<string>();
  /** What was solved no longer counts; another one is being drawn. */
  readonly lapsed = output();
  readonly failed = output();

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly verification = inject(PhoneVerification);

  constructor() {
    const state = injectState();
    afterRenderEffect(() => {
      void this.draw({ visible: this.visible(), dark: state.isDark(), language: state.language() });
    });
  }

  /** An earlier check that is still being drawn no longer counts. */
  private async draw(options: CheckLook) {
    const container = document.createElement('div');
    this.host.replaceChildren(container);
    const events = {
      solved: (token: string) => {
        if (container.isConnected) this.solved.emit(token);
      },
      lapsed: () => {
        if (!container.isConnected) return;
        this.lapsed.emit();
        void this.draw(options);
      },
    };
    try {
      const service = await this.verification.load();
      if (!service) throw new Error('The group has no "webFirebase.apiKey", without which nobody can be checked');
      const check = await service.drawCheck?.(container, options, events);
      if (container.isConnected) this.ready.emit(check);
    } catch (error) {
      console.error(error);
      if (container.isConnected) this.failed.emit();
    }
  }
}
