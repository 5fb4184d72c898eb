import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { DeliveryArea } from '../../core/records/address';
import { injectDialogs } from '../../ui/dialogs';
import { areaInfoPopup } from '../popups';
import { AreaCardComponent } from './area-card';

/** Cards of the delivery areas at an address, shown over its map. A tap opens the details. */
@Component({
  selector: 'app-area-cards',
  imports: [AreaCardComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { 'aria-live': 'polite' },
  template: `
    @if (warning(); as text) {
      <p class="warning">{{ text | translate }}</p>
    }
    @if (areas(); as areas) {
      @for (area of areas; track area.timestamp) {
        <button type="button" (click)="dialogs.open(infoPopup, { currentDeliveryArea: area })">
          <app-area-card [area]="area" [tinted]="tinted()" />
        </button>
      } @empty {
        <p>{{ emptyText() | translate }}</p>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      position: absolute;
      bottom: var(--space-4);
      left: 50%;
      grid-template-columns: repeat(auto-fit, minmax(240px, 300px));
      gap: var(--space-2);
      justify-content: center;
      width: calc(100% - 2 * var(--space-4));
      translate: -50%;
      pointer-events: none;
      max-height: 45%;
      overflow: auto;
      overscroll-behavior-y: contain;
    }

    button,
    p {
      padding: 0;
      border: 0;
      border-radius: var(--corner);
      overflow: hidden;
      background: var(--surface);
      box-shadow: var(--shadow);
      pointer-events: auto;
    }

    button {
      display: grid;
      align-items: start;
      cursor: pointer;
    }

    p {
      padding: var(--space-3) var(--space-4);
      background: var(--ion-color-danger);
      color: var(--ion-color-danger-contrast);
      font-weight: 600;
      text-align: center;
    }

    .warning {
      grid-column: 1 / -1;
      justify-self: center;
      padding: var(--space-1) var(--space-4);
      border-radius: var(--round);
      font-size: var(--type-xs);
    }
  `,
})
export class AreaCardsComponent {
  /** Null or undefined until the areas are loaded. */
  readonly areas = input<DeliveryArea[] | null>();
  readonly emptyText = input('new-address-modal.no-delivery-areas-that-serves-your-location');
  readonly warning = input('');
  readonly tinted = input(false, { transform: booleanAttribute });

  protected readonly dialogs = injectDialogs();
  protected readonly infoPopup = areaInfoPopup;
}
