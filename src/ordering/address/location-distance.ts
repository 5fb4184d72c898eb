import { Injectable } from '@angular/core';
import type { FixedPointAddress } from '../../core/records/delivery';
import { SetStores } from '../../core/store/app';
import { SetFixedPointsAddresses } from '../../core/store/delivery';
import { injectState } from '../../core/store/state';
import type { LatLng } from '../../platform/position';
import { addressLatLng, storeLatLng } from './areas';
import { metresBetween, roadKilometres } from './distance';
import { injectLocate } from './locate';

/**
 * Measures the distance between the customer and stores or meeting points. Locates the customer again for each call.
 */
@Injectable({ providedIn: 'root' })
export class CheckLocationDistanceService {
  private readonly state = injectState();
  private readonly locate = injectLocate();

  /** Resolves with the distance in metres, which may be 0, or with the translation key of an error. */
  async metresTo(destination: LatLng): Promise<{ distance?: number; error?: string }> {
    const { latLng, error } = await this.locateCustomer({ quiet: true, exact: true });
    return latLng ? { distance: metresBetween(latLng, destination) } : { error };
  }

  /** Writes the estimated distance into each store that has coordinates. */
  async measureStores(withAlerts: boolean): Promise<{ error?: string }> {
    const { latLng, error } = await this.locateCustomer({ quiet: !withAlerts });
    if (!latLng) return { error };
    // Reads the stores only now, because their settings may have changed during the location request.
    const stores = this.state.now(state => state.stores.stores) ?? [];
    const measuredStores = stores.map(store => withDistance(store, latLng, storeLatLng(store)));
    this.state.dispatch(new SetStores(measuredStores));
    return {};
  }

  async measureMeetingPoints(points: FixedPointAddress[], withAlerts: boolean) {
    const { latLng, error } = await this.locateCustomer({ quiet: !withAlerts });
    if (!latLng) return { error };
    const measuredPoints = points.map(point => withDistance(point, latLng, addressLatLng(point.address ?? {})));
    this.state.dispatch(new SetFixedPointsAddresses(measuredPoints));
    return {};
  }

  private locateCustomer(options: { quiet: boolean; exact?: boolean }) {
    return this.locate({ purpose: 'store', timeoutSeconds: 5, ...options });
  }
}

const withDistance = <T extends object>(item: T, customerLatLng: LatLng, latLng?: LatLng): T =>
  latLng ? { ...item, estimatedDistanceFromClientGps: roadKilometres(metresBetween(customerLatLng, latLng)) } : item;
