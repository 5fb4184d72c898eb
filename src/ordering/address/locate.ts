import { DestroyRef, inject } from '@angular/core';
import { type LatLng, PositionError, PositionProblem, currentPosition } from '../../platform/position';
import { injectDialogs } from '../../ui/dialogs';

/** Translation keys of the errors, by what the customer's position is needed for. */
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
  /** Selects the error texts: `address` to find the customer's address, `store` to measure the distance to a store. */
  purpose?: keyof typeof errorKeys;
  timeoutSeconds?: number;
  /** Rejects an approximate position, which may be in another street or outside the store. */
  exact?: boolean;
  /** Shows no alerts. */
  quiet?: boolean;
  /** Called with true when the device starts locating and with false when it is done, before any alert opens. */
  onBusyChange?: (busy: boolean) => void;
}

/** Returns a function that locates the customer. After an error, it shows the reason and lets the customer retry. */
export function injectLocate() {
  const dialogs = injectDialogs();
  const destroyRef = inject(DestroyRef);

  return async function locate({
    purpose = 'address',
    timeoutSeconds = 12,
    exact,
    quiet,
    onBusyChange,
  }: LocateOptions = {}): Promise<{ latLng: LatLng; error?: undefined } | { latLng?: undefined; error: string }> {
    for (;;) {
      onBusyChange?.(true);
      const position = await currentPosition(timeoutSeconds, exact).catch((error: PositionError) => error);
      onBusyChange?.(false);
      if (!(position instanceof PositionError)) return { latLng: position };
      const error = errorKeys[purpose][position.problem];
      if (quiet || destroyRef.destroyed) return { error };
      // Offers no retry, because the customer first has to allow the access in the phone's settings.
      if (position.problem === 'forbidden') await dialogs.alert(error);
      else if (await dialogs.confirm(error, { yes: 'new-address-modal.locate-again' })) continue;
      return { error };
    }
  };
}
