import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectPopup } from '../ui/dialogs';
import { injectFramedPage } from '../ui/framed-page';
import { nameDialog } from '../ui/popup-shell';
import { IconComponent } from '../ui/icon';

/** The bank's own page, on which the customer confirms a card payment. */
@Component({
  selector: 'app-piraeus-three-ds-popup',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button type="button" class="icon-button" [attr.aria-label]="'ui.close' | translate" (click)="popup.close()">
      <app-icon src="assets/icons/close.svg" />
    </button>
    <iframe title="3-D Secure" [src]="page()"></iframe>
  `,
  styleUrl: '../ui/framed-page.scss',
})
export class PiraeusThreeDsPopupComponent {
  readonly piraeus_3ds_url = input.required<string>();

  readonly popup = injectPopup();
  protected readonly page = injectFramedPage(this.piraeus_3ds_url);

  constructor() {
    nameDialog('3-D Secure');
  }
}
