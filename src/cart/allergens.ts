import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { injectState } from '../core/store/state';
import { PopupShellComponent } from '../ui/popup-shell';
import { injectGroupText } from '../ui/texts/group-text';

/** What the store says about allergens. */
@Component({
  selector: 'app-allergen-modal',
  imports: [IonSpinner, PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="popups.alergens-modal.title">
      @if (pages()) {
        <div [innerHTML]="text()"></div>
      } @else {
        <ion-spinner />
      }
    </app-popup-shell>
  `,
  styles: `
    :host {
      display: contents;
    }

    ion-spinner {
      display: block;
      margin: auto;
    }
  `,
})
export class AllergenModalComponent {
  private readonly groupText = injectGroupText();
  protected readonly pages = injectState().select(({ staticPages }) => staticPages.static_pages);
  protected readonly text = computed(() => this.groupText(this.pages()?.allergens));
}
