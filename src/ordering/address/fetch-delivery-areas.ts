import { inject } from '@angular/core';
import { DataStorageService } from '../../core/data/data-storage';
import type { DeliveryArea } from '../../core/records/address';
import { injectState } from '../../core/store/state';
import type { LatLng } from '../../platform/position';
import { injectWithErrorAlert } from '../../ui/with-error-alert';

/**
 * Returns a function that fetches the delivery areas at a position. After an error, it shows an alert and resolves with
 * undefined.
 */
export function injectFetchDeliveryAreas() {
  const state = injectState();
  const data = inject(DataStorageService);
  const withErrorAlert = injectWithErrorAlert();

  return async (latLng?: Partial<LatLng>, fixed_address_id?: string): Promise<DeliveryArea[] | undefined> => {
    const query = { ...latLng, group: state.group()?.group ?? '', languageCode: state.language() };
    const response = await withErrorAlert(data.checkMarker({ ...query, fixed_address_id }));
    return response && (response.deliveryAreas ?? []);
  };
}
