import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { ButtonPair } from '../../core/records/group';
import type { TextsByLanguage } from '../../core/records/texts';
import { selectWindowWidth } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { openExternalUrl } from '../../platform/browser';
import { AnimationComponent } from '../../ui/animation';
import { setPopupLabel } from '../../ui/popup-shell';
import { injectGroupText } from '../../ui/texts/group-text';

/** Covers the app permanently while the group takes no orders or has no open store. */
@Component({
  selector: 'app-block-store-modal',
  imports: [AnimationComponent, IonButton, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-animation [name]="animation()" [speed]="1.5" [width]="message() && isNarrow() ? 250 : 450" />
    <p role="alert">
      {{ message() || ('app-is-deactivated-please-contact-store' | translate) }}
    </p>
    <div class="buttons">
      @for (button of buttons(); track $index) {
        <ion-button color="light" [size]="isNarrow() ? 'small' : 'default'" (click)="openExternalUrl(button.link)">
          {{ groupText(button.translations) }}
        </ion-button>
      }
    </div>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 600px);
      place-content: safe center;
      gap: var(--space-4);
      height: 100%;
      padding: var(--space-4);
      overflow-y: auto;
    }

    p {
      padding: var(--space-4);
      border-radius: var(--corner);
      background: var(--accent);
      color: var(--accent-contrast);
      font-size: var(--type-m);
      font-weight: 700;
      text-align: center;
    }

    .buttons {
      display: flex;
      gap: var(--space-2);
    }

    ion-button {
      flex: 1;
    }
  `,
})
export class BlockStoreModalComponent {
  readonly onlyOrderAppSuspendedMessageTranslations = input<TextsByLanguage | null>();
  readonly onlyOrderAppSuspendedButtons = input<ButtonPair | null>();

  private readonly state = injectState();
  protected readonly groupText = injectGroupText();
  protected readonly openExternalUrl = openExternalUrl;
  protected readonly isNarrow = this.state.select(state => (selectWindowWidth(state) ?? 0) < 500);
  protected readonly message = computed(() => this.groupText(this.onlyOrderAppSuspendedMessageTranslations()));
  protected readonly animation = computed(() => (this.message() ? 'general-info-animation' : 'app_suspended'));

  protected readonly buttons = computed(() => {
    const { button_one, button_two } = this.onlyOrderAppSuspendedButtons() ?? {};
    return [button_one, button_two].flatMap(button => (button?.active && button.translations ? button : []));
  });

  constructor() {
    setPopupLabel('alert');
  }
}
