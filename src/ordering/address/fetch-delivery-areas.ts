import { inject } from '@angular/core';
import { DataStorageService } from '../../core/data/data-storage';
import type { DeliveryArea } from '../../core/records/address';
import { injectState } from '../../core/store/state';
import type { LatLng } from '../../platform/position';
import { injectWithErrorAlert } from '../../ui/with-error-alert';

/**
 * Asks for the areas that serve a place. After a failure there are none, and a customer who still looks at the map is
 * told.
 */
export function injectFetchDeliveryAreas() {
  const state = injectState();
  const data = inject(DataStorageService);
  const withErrorAlert = injectWithErrorAlert();

  return async (latLng?: Partial<LatLng>, fixed_address_id?: string): Promise<DeliveryArea[] | undefined> => {
    const query = { ...latLng, group: state.group()?.group ?? '', languageCode: state.language() };
    return (await withErrorAlert(data.checkMarker({ ...query, fixed_address_id })))?.deliveryAreas;
  };
}
