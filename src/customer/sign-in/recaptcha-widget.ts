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
      justify-items: center;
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
  private async draw(look: CheckLook) {
    const place = document.createElement('div');
    this.host.replaceChildren(place);
    const events = {
      solved: (token: string) => {
        if (place.isConnected) this.solved.emit(token);
      },
      lapsed: () => {
        if (!place.isConnected) return;
        this.lapsed.emit();
        void this.draw(look);
      },
    };
    try {
      const service = await this.verification.load();
      if (!service) throw new Error('The group has no "webFirebase.apiKey", without which nobody can be checked');
      const check = await service.drawCheck?.(place, look, events);
      if (place.isConnected) this.ready.emit(check);
    } catch (error) {
      console.error(error);
      if (place.isConnected) this.failed.emit();
    }
  }
}
