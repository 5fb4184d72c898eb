import { Injectable, inject } from '@angular/core';
import { pick } from 'es-toolkit';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import type { PreorderResponse } from '../../core/records/delivery';
import { SetPreorderResponse } from '../../core/store/delivery';
import { injectState } from '../../core/store/state';
import { injectWithErrorAlert } from '../../ui/with-error-alert';

/** Loads the preorder days and hours of the current store. Not cached, since hours expire. */
@Injectable({ providedIn: 'root' })
export class PreorderCalendar {
  private readonly state = injectState();
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly data = inject(DataStorageService);

  /**
   * Resolves with undefined if the request fails or the store changes meanwhile. Shows an error unless `quietly` is
   * set.
   */
  async load({ quietly = false } = {}): Promise<PreorderResponse | undefined> {
    const store_id = this.state.currentStore()?.store_id;
    const group = this.state.group()?.group;
    if (!store_id || !group) return undefined;
    const request = this.data.getPreorderDays({ store_id, group, language_code: this.state.language() });
    const result = await (quietly ? responseOrNull(request) : this.withErrorAlert(request));
    if (!result?.success || store_id !== this.state.currentStore()?.store_id) return undefined;
    this.state.dispatch(new SetPreorderResponse(pick(result, ['preorder_delivery_days', 'preorder_pickup_days'])));
    return result;
  }

  /**
   * Reloads the preorder days if a slot is chosen. `PreorderValidationService` then drops the slot if it is no longer
   * offered.
   */
  async recheckSlot(options?: { quietly: boolean }) {
    if (this.state.now(state => state.deliveryMethodAddress.selectedPreorderDate)) await this.load(options);
  }
}
