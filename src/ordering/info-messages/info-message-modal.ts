import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { appQrCode, messagePicture } from '../../core/pictures';
import type { InfoMessage } from '../../core/records/group';
import { selectMobileBrowserSystem } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { openExternalUrl } from '../../platform/browser';
import { AnimationComponent } from '../../ui/animation';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { injectGroupText } from '../../ui/texts/group-text';
import { MarkupPipe } from '../../ui/texts/markup';
import { withoutMarkup } from '../../ui/texts/without-markup';

/** Popup of a message, with a link or a download of the phone app. */
@Component({
  selector: 'app-info-message-modal',
  imports: [AnimationComponent, IonButton, MarkupPipe, PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="plainTitle()">
      <h2 slot="title" [innerHTML]="groupText(infoMessage().title) | markup"></h2>
      @if (image(); as src) {
        <img class="picture" alt="" [src]="src" />
      }
      <div class="prose" [innerHTML]="groupText(infoMessage().description) | markup"></div>
      @if (infoMessage().download_app_btn) {
        <div class="phones">
          @for (system of system() ? [system()] : ['android', 'ios']; track system) {
            <app-animation [name]="'download-now-' + system" />
          }
        </div>
      }
      <!-- Uses separate blocks, because Angular doesn't project two slotted elements in one block. -->
      @if (infoMessage().download_app_btn && system()) {
        <ion-button slot="footer" (click)="download()">Download App</ion-button>
      }
      @if (infoMessage().download_app_btn && !system()) {
        <figure slot="footer">
          <figcaption>Download App</figcaption>
          <img alt="" width="80" height="80" [src]="appCode(group())" />
        </figure>
      }
      @if (!infoMessage().download_app_btn && groupText(infoMessage().link_title)) {
        <ion-button slot="footer" (click)="openExternalUrl(infoMessage().link)">
          <span [innerHTML]="groupText(infoMessage().link_title) | markup"></span>
        </ion-button>
      }
    </app-popup-shell>
  `,
  styles: `
    h2 {
      flex: 1;
      padding-block: var(--space-2);
      font-size: var(--type-m);
    }

    .picture {
      display: block;
      width: 100%;
      height: 180px;
      margin-bottom: var(--space-3);
      object-fit: contain;
    }

    .phones {
      display: flex;
      gap: var(--space-2);
    }

    figure {
      display: grid;
      gap: var(--space-2);
      justify-items: center;
      margin: 0;
      font-size: var(--type-xs);
      font-weight: 600;
    }
  `,
})
export class InfoMessageModalComponent {
  readonly infoMessage = input.required<InfoMessage>();

  readonly popup = injectPopup();
  private readonly state = injectState();
  protected readonly group = this.state.group;
  protected readonly groupText = injectGroupText();
  protected readonly openExternalUrl = openExternalUrl;
  protected readonly appCode = appQrCode;
  /** Label for screen readers, without the title's markup. */
  protected readonly plainTitle = computed(() => withoutMarkup(this.groupText(this.infoMessage().title)));
  protected readonly image = computed(() => messagePicture(this.group(), this.infoMessage()));

  /**
   * System of the phone; null if the page isn't open in a phone's browser. A QR code then replaces the download button.
   */
  protected readonly system = this.state.select(selectMobileBrowserSystem);

  protected download() {
    const { androidNativeUrl, iOSNativeUrl } = this.group() ?? {};
    openExternalUrl(this.system() === 'android' ? androidNativeUrl : iOSNativeUrl);
  }
}
