import { inject } from '@angular/core';
import { injectState } from '../../core/store/state';
import { CheckLocationDistanceService } from '../../ordering/address/location-distance';
import { injectDialogs } from '../../ui/dialogs';

const keyPrefix = 'popups.check-gps-coupon-rule-modal';

/** Where the customer is, as a key that says why they get no coupon; "success" when they are in the store. */
export interface Presence {
  message: string;
  /** In metres, for those who are too far away. */
  distance?: number;
}

/** A customer within this many metres of the store's position is in it. */
const maxDistance = 100;

export function toPresence({ distance, error }: { distance?: number; error?: string }): Presence {
  if (error) return { message: error === 'gps_general_error' ? `${keyPrefix}.no-coordinates` : error };
  if (distance === undefined || isNaN(distance)) return { message: `${keyPrefix}.something-went-wrong-try-again` };
  const metres = Math.round(distance);
  return metres <= maxDistance
    ? { message: 'success' }
    : { message: `${keyPrefix}.you-are-out-of-store`, distance: metres };
}

/** Measures from the current store, whichever store the coupon will be for. */
export function injectPresenceCheck() {
  const state = injectState();
  const dialogs = injectDialogs();
  const distances = inject(CheckLocationDistanceService);

  return async (): Promise<Presence> => {
    const stopLoading = dialogs.loading();
    const { mapCenterStoreLat: lat, mapCenterStoreLng: lng } = state.currentStore() ?? {};
    const measurement = await distances.metresTo({ lat: Number(lat), lng: Number(lng) });
    stopLoading();
    return toPresence(measurement);
  };
}
