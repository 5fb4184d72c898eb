import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { storeIcon } from '../core/pictures';
import { injectState } from '../core/store/state';
import { StoreCardComponent } from '../ordering/stores/store-card';
import { StoreSwitch } from '../ordering/stores/store-switch';
import { storeName } from '../ui/texts/store-name';
import type { HomeLayout } from './layout';

/** Buttons or pictures of all stores; a tap opens the store's catalog. */
@Component({
  selector: 'app-store-buttons',
  imports: [StoreCardComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class]': 'layout().display', '[style.--span]': 'layout().span' },
  template: `
    @for (store of stores(); track store.store_id) {
      @if (layout().display === 'pictures') {
        <div>
          <button [appStoreCard]="store" (click)="openCatalog(store.store_id)">
            {{ name(store, language(), 'button') }}
          </button>
        </div>
      } @else {
        <button
          type="button"
          [attr.aria-current]="store.store_id === currentStoreId()"
          (click)="openCatalog(store.store_id)"
        >
          @if (layout().icons && icon(store); as src) {
            <img alt="" [src]="src" />
          }
          {{ name(store, language(), 'button') }}
        </button>
      }
    }
  `,
  styleUrl: './store-buttons.scss',
})
export class StoreButtonsComponent {
  readonly layout = input.required<NonNullable<HomeLayout['storeButtons']>>();

  private readonly state = injectState();
  private readonly storeSwitch = inject(StoreSwitch);
  protected readonly icon = storeIcon;
  protected readonly name = storeName;
  protected readonly language = this.state.language;
  protected readonly stores = this.state.select(state => state.stores.stores);
  protected readonly currentStoreId = this.state.select(state => state.currentStore.currentStoreId);

  protected openCatalog(store_id: string) {
    return this.storeSwitch.openCatalog(store_id);
  }
}
