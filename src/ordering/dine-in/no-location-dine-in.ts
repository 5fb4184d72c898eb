import {
  ChangeDetectionStrategy,
  Component,
  OnDestroy,
  OnInit,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { SetNoLocationDineInModalOpen } from '../../core/store/delivery';
import { injectState } from '../../core/store/state';
import { AnimationComponent } from '../../ui/animation';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { DineInPosition } from './dine-in-position';
import { DineInValidationsService } from './dine-in-validations';

/**
 * Tells guests that they have to be in the store to order at a table, and locates them again. Closing the popup clears
 * the table.
 */
@Component({
  selector: 'app-no-location-dine-in-modal',
  imports: [AnimationComponent, IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="popups.no-location-dine-in-modal.title">
      <app-animation name="location-service-off" [width]="150" />
      <p role="status">{{ problemKey() | translate }}</p>
      <ion-button slot="footer" [disabled]="isLocating()" (click)="locate()">
        {{ 'popups.no-location-dine-in-modal.locate-again' | translate }}
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    p {
      font-weight: 600;
      text-align: center;
    }
  `,
})
export class NoLocationDineInModalComponent implements OnInit, OnDestroy {
  /**
   * True if the popup opens while the guest is choosing a table. Its button then only closes the popup, and the caller
   * locates the guest again. Closing the popup doesn't clear a table chosen before.
   */
  readonly isChoosingTable = input(false);
  readonly isCheckout = input(false);
  readonly message = input('');

  readonly popup = injectPopup<'check-location-again' | 'success_complete_order' | void>();
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly dineInPosition = inject(DineInPosition);
  private readonly dineInValidations = inject(DineInValidationsService);
  protected readonly problemKey = linkedSignal(() => this.message());
  protected readonly isLocating = signal(false);
  private isInside = false;

  ngOnInit() {
    this.state.dispatch(new SetNoLocationDineInModalOpen('opened'));
  }

  ngOnDestroy() {
    // For a booking, `selectedDineInTable` contains the chosen staff member. This choice is kept, because customers can
    // book from anywhere.
    const { selectedDineInTable } = this.state.now(state => state.deliveryMethodAddress);
    const keepsTable = this.isInside || this.isChoosingTable() || selectedDineInTable?.reservation_table_id;
    if (!keepsTable) void this.dineInValidations.leaveTable();
    this.state.dispatch(new SetNoLocationDineInModalOpen('closed'));
  }

  protected async locate() {
    if (this.isChoosingTable()) return this.popup.close('check-location-again');
    this.isLocating.set(true);
    const hideSpinner = this.dialogs.showSpinner();
    const problem = await this.dineInPosition.findProblem();
    hideSpinner();
    this.isLocating.set(false);
    this.isInside = !problem;
    if (problem) this.problemKey.set(problem);
    else if (this.isCheckout()) this.popup.close('success_complete_order');
    else this.popup.close();
  }
}
