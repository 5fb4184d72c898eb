import { inject } from '@angular/core';
import { delay } from 'es-toolkit';
import { selectPlatform } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { isOlder } from '../../core/version';
import { appInfo } from '../../platform/app';
import { injectDialogs } from '../../ui/dialogs';
import { DineInPosition } from '../dine-in/dine-in-position';
import { noLocationDineInPopup, noScannerPopup, orderNowPopup, tableScannerPopup } from '../popups';

/**
 * Returns a function that resolves with true if the customer may choose a table from the list. Some stores require the
 * customer to be in the store. Others only accept a scanned table code; the function then opens the scanner.
 */
export function injectTableAccessCheck() {
  const state = injectState();
  const dialogs = injectDialogs();
  const dineInPosition = inject(DineInPosition);

  async function checkIsInside(): Promise<boolean> {
    const hideSpinner = dialogs.showSpinner();
    const problem = await dineInPosition.findProblem(100);
    hideSpinner();
    if (!problem) return true;
    const result = await dialogs.open(noLocationDineInPopup, { message: problem, isChoosingTable: true });
    if (result !== 'check-location-again') return false;
    await delay(500);
    return checkIsInside();
  }

  /** Resolves with true if the phone app is new enough to scan codes. */
  async function canScan(system: 'android' | 'ios') {
    const { version, build } = await appInfo();
    return system === 'android' ? Number(build) >= 704_000 : !isOlder(version, '7.4.0');
  }

  async function suggestCamera() {
    await dialogs.alert('open_camera_and_scan_table_qr');
    dialogs.close(orderNowPopup.id);
  }

  async function scan() {
    const system = state.now(selectPlatform);
    if (system === 'browser') return dialogs.open(noScannerPopup);
    return (await canScan(system)) ? dialogs.open(tableScannerPopup) : suggestCamera();
  }

  return async (): Promise<boolean> => {
    const { dineinGpsCheck, dine_in_disable_table_selection } = state.currentStore() ?? {};
    const isOnlyStore = state.now(({ stores }) => stores.stores?.length === 1);
    if (dineinGpsCheck && isOnlyStore && !(await checkIsInside())) return false;
    if (dine_in_disable_table_selection) await scan();
    return !dine_in_disable_table_selection;
  };
}
