import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterRenderEffect,
  inject,
  input,
  output,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';

/**
 * Button to the next step. It grows for a moment when the customer chooses something, because the chosen item may be
 * far above the button.
 */
@Component({
  selector: 'app-booking-continue',
  imports: [IonButton, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <ion-button shape="round" expand="block" (click)="pressed.emit()">
      {{ 'reservation-app.continue' | translate }}
    </ion-button>
  `,
  styles: `
    :host {
      display: block;
      width: min(85%, 500px);
      margin: auto;
    }
  `,
})
export class BookingContinueComponent {
  readonly choice = input.required<unknown>();
  readonly pressed = output();

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    // When the button appears, it covers the last visible row, which may be the chosen one.
    const resizeObserver = new ResizeObserver(() =>
      host
        .closest('app-booking-step')
        ?.querySelector(':checked')
        ?.closest('label')
        ?.scrollIntoView({ block: 'nearest' }),
    );
    resizeObserver.observe(host);
    inject(DestroyRef).onDestroy(() => resizeObserver.disconnect());
    afterRenderEffect(() => {
      this.choice();
      if (!matchMedia('(prefers-reduced-motion: reduce)').matches)
        host.animate({ scale: [1, 1.1, 1] }, { duration: 1000, easing: 'ease-in-out' });
    });
  }
}
