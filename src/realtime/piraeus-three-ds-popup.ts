import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { safeUrl } from '../platform/browser';
import { injectPopup } from '../ui/dialogs';

/** The bank's own page, on which the customer confirms a card payment. */
@Component({
  selector: 'app-piraeus-three-ds-popup',
  imports: [IonIcon, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button type="button" class="icon-button" [attr.aria-label]="'ui.close' | translate" (click)="popup.close()">
      <ion-icon src="assets/icons/close.svg" aria-hidden="true" />
    </button>
    <iframe title="3-D Secure" [src]="page()"></iframe>
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
    }

    button {
      align-self: end;
    }

    iframe {
      height: calc(var(--popup-height) - 44px);
      border: 0;
    }
  `,
})
export class PiraeusThreeDsPopupComponent {
  readonly piraeus_3ds_url = input.required<string>();

  readonly popup = injectPopup();
  private readonly sanitizer = inject(DomSanitizer);
  protected readonly page = computed(() =>
    this.sanitizer.bypassSecurityTrustResourceUrl(safeUrl(this.piraeus_3ds_url()) ?? 'about:blank'),
  );
}
