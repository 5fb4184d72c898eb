import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AnimationComponent } from '../../ui/animation';
import { injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { setPopupLabel } from '../../ui/popup-shell';

const choices = [
  { value: 'new-address', animation: 'new-address-animation', label: 'new-address-delivery' },
  { value: 'fixed-points-selection', animation: 'fixed-points-address-animation', label: 'fixed-points-address' },
] as const;

/** Asks whether to deliver to the customer's own address or to a meeting point. */
@Component({
  selector: 'app-fixed-points-address-confirmation-popup',
  imports: [AnimationComponent, IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(click)': 'popup.close()' },
  template: `
    <button type="button" class="icon-button" [attr.aria-label]="'ui.close' | translate">
      <app-icon src="assets/icons/close.svg" />
    </button>
    @for (choice of choices; track choice.value) {
      <button type="button" class="card" (click)="popup.close(choice.value)">
        <app-animation [name]="choice.animation" [width]="120" />
        {{ 'select-fixed-points-address-modal.confirmation-popup.' + choice.label | translate }}
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-flow: wrap;
      position: relative;
      gap: var(--space-3);
      place-content: safe center;
      height: 100%;
      overflow: auto;
    }

    .icon-button {
      /* Keeps the background black under the mouse. */
      --soft: #000;
      position: absolute;
      top: max(var(--space-2), var(--ion-safe-area-top, 0px));
      right: var(--space-2);
      background: #000;
      color: #fff;
    }

    .card {
      display: flex;
      flex-direction: column;
      gap: var(--space-2);
      align-items: center;
      justify-content: center;
      width: max(150px, 8rem);
      min-height: 200px;
      padding: var(--space-3);
      border: 1px solid var(--line);
      border-radius: 10px;
      background: var(--surface);
      color: var(--text);
      font-weight: 600;
      text-align: center;
      cursor: pointer;
    }
  `,
})
export class FixedPointsAddressConfirmationPopupComponent {
  readonly popup = injectPopup<(typeof choices)[number]['value']>();
  protected readonly choices = choices;

  constructor() {
    setPopupLabel('select-fixed-points-address-modal.title');
  }
}
