import { inject } from '@angular/core';
import { injectState } from '../../core/store/state';
import { storeLatLng } from '../../ordering/address/areas';
import { CheckLocationDistanceService } from '../../ordering/address/location-distance';
import { injectDialogs } from '../../ui/dialogs';

const keyPrefix = 'popups.check-gps-coupon-rule-modal';

/** Result of checking whether the customer is in the store: "success", or the translation key of the reason why not. */
export interface Presence {
  message: string;
  /** Distance in metres; only set if the customer is too far away. */
  distance?: number;
}

/** Greatest distance from the store's position, in metres, that still counts as being in the store. */
const maxDistance = 100;

export function toPresence({ distance, error }: { distance?: number; error?: string }): Presence {
  if (error) return { message: error === 'gps_general_error' ? `${keyPrefix}.no-coordinates` : error };
  if (distance === undefined) return { message: `${keyPrefix}.something-went-wrong-try-again` };
  const metres = Math.round(distance);
  return metres <= maxDistance
    ? { message: 'success' }
    : { message: `${keyPrefix}.you-are-out-of-store`, distance: metres };
}

/**
 * Returns a function that checks whether the customer is in the current store. The coupon's store can't be checked,
 * because the customer chooses it only afterwards.
 */
export function injectPresenceCheck() {
  const state = injectState();
  const dialogs = injectDialogs();
  const distanceService = inject(CheckLocationDistanceService);

  return async (): Promise<Presence> => {
    const hideSpinner = dialogs.showSpinner();
    const latLng = storeLatLng(state.currentStore() ?? {});
    const measurement = latLng ? await distanceService.metresTo(latLng) : {};
    hideSpinner();
    return toPresence(measurement);
  };
}
