import { Injectable } from '@angular/core';
import type { FixedPointAddress } from '../../core/records/delivery';
import type { Numeric } from '../../core/records/scalars';
import type { Store } from '../../core/records/store';
import { SetStores } from '../../core/store/app';
import { SetFixedPointsAddresses } from '../../core/store/delivery';
import { injectState } from '../../core/store/state';
import type { LatLng } from '../../platform/position';
import { metresBetween, roadKilometres } from './distance';
import { injectLocate } from './locate';

/**
 * Measures the distance between the customer and stores or meeting points. Locates the customer again for each call.
 */
@Injectable({ providedIn: 'root' })
export class CheckLocationDistanceService {
  private readonly state = injectState();
  private readonly locate = injectLocate();

  /** Resolves with the distance in metres. 0 is a valid distance. */
  async metresTo(target: LatLng): Promise<{ distance?: number; error?: string }> {
    const { latLng, error } = await this.locateCustomer(false, true);
    return latLng ? { distance: metresBetween(latLng, target) } : { error };
  }

  /** Writes the estimated distance into each store that has coordinates. */
  async measureStores(stores: Store[], alerts: boolean): Promise<{ error?: string }> {
    const { latLng, error } = await this.locateCustomer(alerts);
    if (!latLng) return { error };
    const measured = stores.map(store => withDistance(store, latLng, store.mapCenterStoreLat, store.mapCenterStoreLng));
    this.state.dispatch(new SetStores(measured));
    return {};
  }

  async measurePoints(points: FixedPointAddress[], alerts: boolean) {
    const { latLng, error } = await this.locateCustomer(alerts);
    if (!latLng) return { error };
    const measured = points.map(point => withDistance(point, latLng, point.address?.userLat, point.address?.userLng));
    this.state.dispatch(new SetFixedPointsAddresses(measured));
    return {};
  }

  private locateCustomer(alerts: boolean, exact = false) {
    return this.locate({ purpose: 'store', seconds: 5, exact, quiet: !alerts });
  }
}

const withDistance = <T extends object>(item: T, from: LatLng, lat?: Numeric, lng?: Numeric): T =>
  lat && lng
    ? {
        ...item,
        estimatedDistanceFromClientGps: roadKilometres(metresBetween(from, { lat: Number(lat), lng: Number(lng) })),
      }
    : item;
