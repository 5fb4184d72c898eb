import { DestroyRef, inject } from '@angular/core';
import { type LatLng, PositionError, PositionProblem, currentPosition } from '../../platform/position';
import { injectDialogs } from '../../ui/dialogs';

/** Why the customer can't be found, as the place that asks says it. */
const errorKeys = {
  address: {
    off: 'delivery-areas.please-enable-gps-in-order-to-get-accurate-results',
    forbidden: 'delivery-areas.you-can-enable-gps-from-app-setting-in-order-to-find-your-location',
    unknown: 'delivery-areas.we-cant-find-you-location-please-enable-gps-and-grant-permissions',
  },
  store: {
    off: 'popups.order-now-popup.please-enable-gps-in-order-to-check-your-position',
    forbidden: 'popups.order-now-popup.you-can-enable-gps-from-app-setting-in-order-to-find-your-location',
    unknown: 'popups.order-now-popup.we-cant-find-you-location-please-enable-gps-and-grant-permissions',
  },
} satisfies Record<string, Record<PositionProblem, string>>;

interface LocateOptions {
  /** What is looked for beside the customer. */
  purpose?: keyof typeof errorKeys;
  seconds?: number;
  /** Rejects an approximate position, which shows another street and is never inside a store. */
  exact?: boolean;
  /** Tells the customer nothing. */
  quiet?: boolean;
  /** Hears when a reading begins and ends; while an alert is open nothing is read. */
  busy?: (busy: boolean) => void;
}

/** Finds the customer, who hears why it fails and may try again as often as they like, unless they have left by then. */
export function injectLocate() {
  const dialogs = injectDialogs();
  const owner = inject(DestroyRef);

  return async function locate({ purpose = 'address', seconds = 12, exact, quiet, busy }: LocateOptions = {}): Promise<
    { place: LatLng; error?: undefined } | { place?: undefined; error: string }
  > {
    for (;;) {
      busy?.(true);
      const position = await currentPosition(seconds, exact).catch((error: PositionError) => error);
      busy?.(false);
      if (!(position instanceof PositionError)) return { place: position };
      const error = errorKeys[purpose][position.problem];
      if (quiet || owner.destroyed) return { error };
      // Once the phone's settings forbid it, another try is of no use.
      if (position.problem === 'forbidden') await dialogs.alert(error);
      else if (await dialogs.confirm(error, { yes: 'new-address-modal.locate-again' })) continue;
      return { error };
    }
  };
}
