import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../../ui/icon';
import { setPopupLabel } from '../../ui/popup-shell';
import { storeName } from '../../ui/texts/store-name';
import { StoreCardComponent } from './store-card';
import { StoreChooser } from './store-chooser';

/** Popup to choose a store by its picture. */
@Component({
  selector: 'app-select-store-image-popup',
  imports: [IconComponent, StoreCardComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(click)': 'popup.close()' },
  template: `
    <button type="button" class="icon-button" [attr.aria-label]="'ui.close' | translate">
      <app-icon src="assets/icons/close.svg" />
    </button>
    <div class="cards">
      @for (store of offeredStores(); track store.store_id) {
        <button [appStoreCard]="store" (click)="$event.stopPropagation(); select(store.store_id)">
          {{ storeName(store, language(), 'button') }}
        </button>
      }
    </div>
  `,
  styleUrls: ['../../ui/tiles.scss', './select-store-image.scss'],
})
export class SelectStoreImagePopupComponent extends StoreChooser {
  protected readonly storeName = storeName;

  constructor() {
    super();
    setPopupLabel('popups.order-now-popup.stores');
  }
}
