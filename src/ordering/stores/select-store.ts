import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { storeName } from '../../ui/texts/store-name';

// TODO(land): the list and the pictures of stores; until then both choosers show this
@Component({
  selector: 'app-select-store-popup',
  imports: [IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="'please-select' | translate">
      @for (store of stores(); track store.store_id) {
        <ion-button expand="block" fill="outline" (click)="popup.close({ selectedStoreId: store.store_id })">
          {{ name(store, state.language()) }}
        </ion-button>
      }
    </app-popup-shell>
  `,
})
export class SelectStorePopupComponent {
  readonly popup = injectPopup<{ selectedStoreId: string }>();
  /** Only those that deliver to the checked address. */
  readonly showValidStores = input(false);

  protected readonly state = injectState();
  protected readonly name = storeName;
  private readonly valid = this.state.select(state => state.deliveryMethodAddress.validStores);
  private readonly all = this.state.select(state => state.stores.stores);
  protected readonly stores = computed(() =>
    (this.all() ?? []).filter(
      ({ store_id }) => !this.showValidStores() || this.valid()?.some(store => store.store_id === store_id),
    ),
  );
}
