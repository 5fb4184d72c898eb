import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LumoUpdateErrorComponent } from '../../frame/lumo-update-error';
import { NoInternetConnectionComponent } from '../../frame/no-internet-connection';
import { injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { PopupShellComponent } from '../../ui/popup-shell';

/**
 * Full-screen popup for one step of a booking, with a back button and a footer. If there is enough space, the content
 * of the slot "facts" is placed beside the other content.
 */
@Component({
  selector: 'app-booking-step',
  imports: [IconComponent, LumoUpdateErrorComponent, NoInternetConnectionComponent, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // Removes the attribute `title`, because browsers would show the translation key as a tooltip.
  host: { '[attr.title]': 'null' },
  template: `
    <app-no-internet-connection />
    <app-lumo-update-error />
    <app-popup-shell [title]="title()" [closable]="false">
      <button
        slot="start"
        type="button"
        class="icon-button"
        [attr.aria-label]="'back' | translate"
        [disabled]="popup.locked()"
        (click)="popup.close()"
      >
        <app-icon src="assets/icons/chevron-left.svg" />
      </button>
      <div class="columns">
        <ng-content select="[slot=facts]" />
        <div class="main"><ng-content /></div>
      </div>
      <ng-content select="[slot=footer]" ngProjectAs="[slot=footer]" />
    </app-popup-shell>
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }

    .columns {
      display: grid;
      gap: var(--space-6);
      max-width: var(--step-width, 900px);
      margin: var(--space-2) auto 0;

      @media (width > 700px) {
        &:has(> [slot='facts'] + .main > *) {
          grid-template-columns: 1fr 2fr;
        }
      }
    }

    .main {
      display: grid;
      gap: var(--space-4);
      align-content: start;
      min-width: 0;
    }
  `,
})
export class BookingStepComponent {
  readonly title = input('');

  protected readonly popup = injectPopup<unknown>();
}
