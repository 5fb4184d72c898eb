import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import type { Store } from '../../core/records/store';
import { settings } from '../../core/settings';
import { PictureComponent } from '../../ui/picture';
import { storeName } from '../../ui/texts/store-name';
import { StoreChooser } from './store-chooser';
import { withPickup } from './store-question';

/** The stores as pictures over the whole window. */
@Component({
  selector: 'app-select-store-image-popup',
  imports: [IonIcon, PictureComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(click)': 'popup.close()' },
  template: `
    <button type="button" class="icon-button" [attr.aria-label]="'ui.close' | translate">
      <ion-icon src="assets/icons/close.svg" aria-hidden="true" />
    </button>
    <div class="cards">
      @for (store of stores(); track store.store_id) {
        <button type="button" class="card" (click)="$event.stopPropagation(); select(store.store_id)">
          <app-picture ratio="16 / 9" fallback="assets/icons/home.svg" [src]="picture(store)" />
          <span>{{ name(store, language(), 'button') }}</span>
        </button>
      }
    </div>
  `,
  styleUrl: './select-store-image.scss',
})
export class SelectStoreImagePopupComponent extends StoreChooser {
  protected readonly name = storeName;
  protected readonly stores = computed(() => (this.showValidStores() ? this.offered() : withPickup(this.offered())));

  protected picture({ store_id, select_store_quenvo_image: file }: Store) {
    return file && `${settings().rootDir}${store_id}/storeChangeCatalogButtonsIcons/${file}`;
  }
}
