import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { AnimationComponent } from './animation';
import { injectPopup } from './dialogs';
import { IconComponent } from './icon';
import { setPopupLabel } from './popup-shell';

@Component({
  selector: 'app-fullscreen-image-popup',
  imports: [AnimationComponent, IonButton, IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // Shows either an image or the confirmation of an order. A tap anywhere closes the image, but not the confirmation.
  host: { '(click)': 'image_path() && popup.close()' },
  template: `
    <button type="button" class="icon-button" [attr.aria-label]="'ui.close' | translate" (click)="popup.close()">
      <app-icon src="assets/icons/close.svg" />
    </button>
    @if (image_path(); as src) {
      <img [src]="src" [alt]="name()" />
    }
    @if (lottieOptions(); as film) {
      <app-animation [name]="film.name" [loop]="film.loop ?? true" [width]="300" [speed]="0.8" />
      <h2 role="status">{{ 'orders.all_processes_success' | translate }}</h2>
      <ion-button (click)="popup.close()">OK</ion-button>
    }
  `,
  styles: `
    :host {
      display: grid;
      position: relative;
      place-content: center;
      justify-items: center;
      height: 100%;
      padding: var(--space-4);
      color: white;
    }

    button {
      position: absolute;
      top: calc(var(--space-2) + var(--ion-safe-area-top, 0px));
      right: var(--space-2);
    }

    img {
      width: 800px;
      max-width: 100%;
      max-height: 80vh;
      border-radius: 8px;
      object-fit: contain;
    }

    h2 {
      max-width: 400px;
      color: var(--ion-color-complete-tint);
      text-align: center;
    }

    ion-button {
      min-width: 120px;
      margin-top: 30px;
    }
  `,
})
export class FullscreenImagePopupComponent {
  readonly image_path = input<string>();
  /** Alternative text of the image. */
  readonly name = input('');
  readonly lottieOptions = input<{ name: string; loop?: boolean }>();

  readonly popup = injectPopup();

  constructor() {
    setPopupLabel(() => this.name() || 'order-success');
  }
}
