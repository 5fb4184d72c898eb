import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { InfoMessage } from '../core/records/group';
import { InfoMessageCardComponent } from '../ordering/info-messages/info-message-card';

/** Info messages above the catalog, one below the other. */
@Component({
  selector: 'app-notices',
  imports: [InfoMessageCardComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (message of messages(); track message.id) {
      <app-info-message [class.low]="message.position === 'bottom_left'" [message]="message" />
    }
  `,
  styles: `
    :host {
      display: grid;
      position: absolute;
      top: 25%;
      left: calc(50% - 150px);
      z-index: 2;
      gap: var(--space-2);
      width: 300px;

      /* Floats over the top of the catalog, below the header, whose height varies. */
      @media (width >= 850px) {
        position: relative;
        top: 30px;
        right: 15px;
        left: auto;
        order: -1;
        align-self: end;
        grid-auto-rows: max-content;
        height: 0;
      }
    }

    :host(:empty) {
      display: none;
    }

    @media (width >= 1080px) {
      .low {
        position: fixed;
        bottom: 25px;
        left: 15px;
        width: 300px;
      }
    }
  `,
})
export class NoticesComponent {
  readonly messages = input.required<InfoMessage[]>();
}
