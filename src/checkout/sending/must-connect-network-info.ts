import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { Customer } from '../../core/records/customer';
import { AnimationComponent } from '../../ui/animation';
import { CopyButtonComponent } from '../../ui/copy-button';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';

/** Popup with the name and password of the store's Wi-Fi. */
@Component({
  selector: 'app-must-connect-network-info-modal',
  imports: [AnimationComponent, CopyButtonComponent, IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell
      [title]="
        currentUser()?.only_dinein
          ? 'popups.dine-in-modal.continue-as-guest'
          : 'popups.must-connect-to-network-modal.title'
      "
    >
      <app-animation name="wifi-animation-1" [width]="150" />
      <p>
        {{ 'popups.must-connect-to-network-modal.connect-to-store-network' | translate }}
        @if (storeWifiNetworkName(); as name) {
          <strong>"{{ name }}"</strong>
        }
        {{ 'popups.must-connect-to-network-modal.and-try-again' | translate }}
      </p>
      @if (storeWifiNetworkPassword(); as password) {
        <div>
          {{ 'popups.must-connect-to-network-modal.storeWifiNetworkPassword' | translate }}:
          <app-copy-button [text]="password" />
        </div>
      }
      <ion-button slot="footer" (click)="popup.close()">
        {{ 'popups.must-connect-to-network-modal.ok' | translate }}
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    p {
      text-align: center;
    }

    div {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-2);
      margin-top: var(--space-4);
    }
  `,
})
export class MustConnectNetworkInfoModalComponent {
  readonly storeWifiNetworkName = input('');
  readonly storeWifiNetworkPassword = input('');
  readonly currentUser = input<Customer | null>(null);

  readonly popup = injectPopup();
}
