import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { openExternalUrl } from '../../platform/browser';
import { AnimationComponent } from '../../ui/animation';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { injectGroupText } from '../../ui/texts/group-text';

/** Popup that explains why the app offers no delivery, with links chosen by the group. */
@Component({
  selector: 'app-delivery-info-modal',
  imports: [AnimationComponent, IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="popups.deliveryInfoModal.title">
      <app-animation name="delivery-info" [width]="180" />
      <p>{{ message() || ('store-schedule.we-do-not-serve-delivery-orders-from-this-app' | translate) }}</p>
      @for (button of buttons(); track button) {
        <ion-button slot="footer" (click)="openLink(button.link)">{{ button.text }}</ion-button>
      } @empty {
        <ion-button slot="footer" (click)="popup.close()">OK</ion-button>
      }
    </app-popup-shell>
  `,
  styles: `
    p {
      font-weight: 600;
      text-align: center;
      white-space: pre-line;
    }
  `,
})
export class DeliveryInfoModalComponent {
  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly groupText = injectGroupText();

  private readonly info = computed(() => this.state.group()?.design_settings?.disableDeliveryInfo);
  protected readonly message = computed(() => this.groupText(this.info()?.message?.translations));
  protected readonly buttons = computed(() =>
    [this.info()?.button_one, this.info()?.button_two]
      .map(button => ({ text: this.groupText(button?.translations), link: button?.link }))
      .filter(({ text }) => text),
  );

  protected openLink(link?: string) {
    if (!link) return;
    openExternalUrl(link);
    this.popup.close();
  }
}
