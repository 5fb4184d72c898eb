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

/** How far the customer is from the places that the app offers, by one fresh reading each time. */
@Injectable({ providedIn: 'root' })
export class CheckLocationDistanceService {
  private readonly state = injectState();
  private readonly locate = injectLocate();

  /** Metres to a place; 0 is a distance, not a gap. */
  async metresTo(target: LatLng): Promise<{ distance?: number; error?: string }> {
    const { place: latLng, error } = await this.locateCustomer(false, true);
    return latLng ? { distance: metresBetween(latLng, target) } : { error };
  }

  /** Writes its estimate to each store that has a position. */
  async measureStores(stores: Store[], alerts: boolean): Promise<{ error?: string }> {
    const { place: latLng, error } = await this.locateCustomer(alerts);
    if (!latLng) return { error };
    const measured = stores.map(store => withDistance(store, latLng, store.mapCenterStoreLat, store.mapCenterStoreLng));
    this.state.dispatch(new SetStores(measured));
    return {};
  }

  async measurePoints(points: FixedPointAddress[], alerts: boolean) {
    const { place: latLng, error } = await this.locateCustomer(alerts);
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
