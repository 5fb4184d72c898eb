import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { DataStorageService } from '../core/data/data-storage';
import { SetCheckStoreInfo } from '../core/store/app';
import { injectState } from '../core/store/state';
import { DeliveryMethodAddressComponent } from '../ordering/delivery-method/delivery-method-address';
import { OfferedMethods } from '../ordering/delivery-method/offered-methods';
import { StoreSwitch } from '../ordering/stores/store-switch';

// TODO(land): home page, catalog and cart show these, and ask whether the store is online
@Component({
  selector: 'app-placeholder-order',
  imports: [DeliveryMethodAddressComponent, IonButton, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <ion-button (click)="offered.startOrderNow({ navigate: true })">
      {{ 'homepage.new-order' | translate }}
    </ion-button>
    <ion-button fill="outline" (click)="stores.chooseCatalog()">
      {{ 'popups.select-store-popup.choose-store-title' | translate }}
    </ion-button>
    <app-delivery-method-address [cartMode]="router.url === '/cart'" />
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-4);
      max-width: 360px;
      padding: var(--space-4);
    }
  `,
})
export class PlaceholderOrderComponent {
  protected readonly router = inject(Router);
  protected readonly offered = inject(OfferedMethods);
  protected readonly stores = inject(StoreSwitch);
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);

  constructor() {
    this.state.watch(state => state.currentStore.currentStoreId).subscribe(store_id => void this.ask(store_id));
  }

  private async ask(store_id: string | null) {
    if (!store_id) return;
    const [group, languageCode] = [this.state.group()?.group, this.state.language() ?? 'el'];
    this.state.dispatch(new SetCheckStoreInfo(await this.data.checkStoreOnline({ store_id, group, languageCode })));
  }
}
