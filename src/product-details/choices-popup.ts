import { ChangeDetectionStrategy, Component, OnInit, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { injectDialogs, injectPopup } from '../ui/dialogs';
import { PopupShellComponent } from '../ui/popup-shell';
import { ChoicesGridComponent } from './choices-grid';
import { OptionHintsComponent } from './option-hints';
import { ProductComposer, type OptionFeedback } from './product-composer';

/**
 * Shows the choices of one option. Each choice changes the product immediately, so closing the popup undoes nothing.
 */
@Component({
  selector: 'app-choices-popup',
  imports: [ChoicesGridComponent, IonButton, OptionHintsComponent, PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (option(); as option) {
      <app-popup-shell [title]="option.title ?? ''">
        <div>
          <app-option-hints [option]="option" />
          @if (feedback().shortMessage; as message) {
            <span class="reason">{{ message }}</span>
          }
        </div>
        <app-choices-grid [option]="option" (chosen)="closeIfRadio()" />
        @if (option.type === 'checkbox') {
          <ion-button slot="footer" (click)="confirm()">OK</ion-button>
        }
      </app-popup-shell>
    }
  `,
  styleUrl: './option-notes.scss',
  styles: `
    app-popup-shell {
      container: details / inline-size;
    }
  `,
})
export class ChoicesPopupComponent implements OnInit {
  readonly popup = injectPopup();
  readonly option_id = input.required<string>();

  private readonly composer = inject(ProductComposer);
  private readonly dialogs = injectDialogs();

  protected readonly option = computed(() =>
    this.composer.options().find(({ option_id }) => option_id === this.option_id()),
  );
  protected readonly feedback = computed<OptionFeedback>(() => {
    const option = this.option();
    return option ? this.composer.feedback(option) : { isWrong: false };
  });

  ngOnInit() {
    this.composer.markOpened(this.option_id());
  }

  /** Closes the popup after a choice if the option allows only one. */
  protected closeIfRadio() {
    if (this.option()?.type === 'radio') this.popup.close();
  }

  protected confirm() {
    const { blockingMessage } = this.feedback();
    if (blockingMessage) void this.dialogs.toast(blockingMessage);
    else this.popup.close();
  }
}
