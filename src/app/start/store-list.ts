import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { DataStorageService } from '../../core/data/data-storage';
import { LocalStorage } from '../../core/data/local-storage';
import type { GroupApp } from '../../core/records/group';
import type { Store } from '../../core/records/store';
import { SetGroupApp, SetStores } from '../../core/store/app';
import { SetFixedPointsAddresses } from '../../core/store/delivery';
import { injectState } from '../../core/store/state';
import { visibleStores, storeIdInUrl } from '../../ordering/stores/first-store';
import { StoreSwitch } from '../../ordering/stores/store-switch';
import { nativePlatform } from '../../platform/native-platform';
import { AppBlock } from './app-block';
import { requireRestart } from './request-failures';

/** Loads the group's stores. Selects the store in the URL, otherwise the store of the last visit. */
@Injectable({ providedIn: 'root' })
export class StoreList {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly appBlock = inject(AppBlock);
  private readonly localStorage = inject(LocalStorage);
  private readonly location = inject(Location);
  private readonly storeSwitch = inject(StoreSwitch);

  async load({ group, fixedPointsAddressSystemActive }: GroupApp) {
    if (fixedPointsAddressSystemActive) void this.loadFixedPoints(group);
    const allStores = await this.data.fetchAllStores(group).catch(() => null);
    if (!Array.isArray(allStores) || !allStores.length) return this.state.dispatch(requireRestart('stores'));
    const stores = visibleStores(allStores, nativePlatform() ? null : location.hostname);
    if (!stores.length) return void this.appBlock.show();
    this.disableIncompletePictures(stores);
    this.state.dispatch(new SetStores(stores));
    this.storeSwitch.selectFirstStore(storeIdInUrl(this.location.path()), this.localStorage.read('store_id'));
  }

  /**
   * Loads the meeting points to which couriers deliver. Ignores errors, since customers can order without meeting
   * points.
   */
  private async loadFixedPoints(group: string) {
    const response = await this.data.fetchFixedPointsAddresses({ group }).catch(() => null);
    if (response?.success) this.state.dispatch(new SetFixedPointsAddresses(response.fixedDeliveryAddresses));
  }

  /** Sets `images_select_store_quenvo` to false if a store lacks the picture by which customers would choose it. */
  private disableIncompletePictures(stores: Store[]) {
    const group = this.state.now(state => state.groupApp.groupApp);
    if (!group?.images_select_store_quenvo || stores.every(store => store.select_store_quenvo_image)) return;
    this.state.dispatch(new SetGroupApp({ ...group, images_select_store_quenvo: false }));
  }
}
