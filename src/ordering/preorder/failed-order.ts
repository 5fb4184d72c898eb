import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { DataStorageService } from '../../core/data/data-storage';
import { injectState } from '../../core/store/state';
import { AnimationComponent } from '../../ui/animation';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';
import { hoursNote } from '../stores/store-online-check';
import { PreorderValidationService } from './preorder-validation';

/** Explains why the store can't take the order now, and offers a preorder. */
@Component({
  selector: 'app-create-order-failed-preorder-modal',
  imports: [AnimationComponent, IonButton, PopupShellComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="popups.create-order-failed-preorder-modal.title">
      @if (loading()) {
        <ion-spinner />
      } @else if (hasFailed()) {
        <p>{{ 'errorMessages.something_went_wrong_try_again' | translate }}</p>
      } @else {
        <app-animation name="create-order-failed-preorder-active" />
        @if (comments(); as comments) {
          <p>{{ comments }}</p>
          <p>{{ 'popups.create-order-failed-preorder-modal.do-you-want-to-preorder' | translate }}</p>
        }
      }
      @if (!loading() && !hasFailed()) {
        <ion-button slot="footer" (click)="preorder()">
          {{ 'popups.create-order-failed-preorder-modal.preorder' | translate }}
        </ion-button>
      }
    </app-popup-shell>
  `,
  styles: `
    ion-spinner {
      display: block;
      margin: var(--space-8) auto;
    }

    p {
      margin-top: var(--space-3);
      font-weight: 600;
      text-align: center;
      white-space: pre-line;
    }
  `,
})
export class CreateOrderFailedPreorderModalComponent {
  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly preorderValidation = inject(PreorderValidationService);

  protected readonly loading = signal(true);
  protected readonly hasFailed = signal(false);
  protected readonly comments = signal('');

  constructor() {
    void this.loadStatus();
  }

  protected preorder() {
    this.popup.close();
    void this.preorderValidation.chooseSlot({ initialSegment: 'preOrder' });
  }

  private async loadStatus() {
    const store_id = this.state.currentStore()?.store_id;
    const group = this.state.group()?.group;
    try {
      const languageCode = this.state.language();
      const info = await this.data.checkStoreOnline({ languageCode, store_id, group });
      this.hasFailed.set(!info.success);
      this.comments.set(hoursNote(info));
    } catch {
      this.hasFailed.set(true);
    }
    this.loading.set(false);
  }
}
