import { ChangeDetectionStrategy, Component, OnInit, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { injectDialogs, injectPopup } from '../ui/dialogs';
import { PopupShellComponent } from '../ui/popup-shell';
import { ChoicesGridComponent } from './choices-grid';
import { OptionHintsComponent } from './option-hints';
import { ProductComposer, type Remark } from './product-composer';

/** What is chosen here is in the product at once; closing undoes nothing. */
@Component({
  selector: 'app-choices-popup',
  imports: [ChoicesGridComponent, IonButton, OptionHintsComponent, PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (option(); as option) {
      <app-popup-shell [title]="option.title ?? ''">
        <div class="hints" [class.wrong]="remark().wrong">
          <app-option-hints [option]="option" />
          @if (remark().reason; as reason) {
            <span class="reason">{{ reason }}</span>
          }
        </div>
        <app-choices-grid [option]="option" (chosen)="picked()" />
        @if (option.type === 'checkbox') {
          <ion-button slot="footer" (click)="done()">OK</ion-button>
        }
      </app-popup-shell>
    }
  `,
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
  protected readonly remark = computed<Remark>(() => {
    const option = this.option();
    return option ? this.composer.remark(option) : { wrong: false };
  });

  ngOnInit() {
    this.composer.markOpened(this.option_id());
  }

  /** One choice is all that such an option takes. */
  protected picked() {
    if (this.option()?.type === 'radio') this.popup.close();
  }

  protected done() {
    const { unfinished } = this.remark();
    if (unfinished) void this.dialogs.toast(unfinished);
    else this.popup.close();
  }
}
