import { Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { DataStorageService } from '../../core/data/data-storage';
import type { OrderType } from '../../core/records/delivery';
import type { StoreOnlineInfo } from '../../core/records/store';
import { SetCheckStoreInfo, SetCheckStoreOnlineExpiresAt, SetCheckStoreOnlineExpiresNow } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { resumed } from '../../platform/app';
import { injectDialogs } from '../../ui/dialogs';
import { storeName } from '../../ui/texts/store-name';

const fiveMinutes = 5 * 60 * 1000;

/** Checks with the server whether the current store takes orders now. */
@Injectable({ providedIn: 'root' })
export class StoreOnlineCheck {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  /** Last response for which the customer has seen a notice. */
  private shownInfo: StoreOnlineInfo | null = null;
  /** Time of the last notice. */
  private shownAt = 0;
  /** Language of the texts in the last response. */
  private language: string | null = null;
  readonly hasFailed = signal(false);

  constructor() {
    // The store may have opened or closed while the app was in the background.
    resumed.pipe(takeUntilDestroyed()).subscribe(() => void this.check());
  }

  /** Fetches the store's status, unless the last response is still valid. */
  async check(): Promise<void> {
    const store_id = this.state.currentStore()?.store_id;
    const group = this.state.group()?.group;
    if (!store_id || !group || !this.needsCheck()) return;
    const languageCode = (this.language = this.state.language());
    this.hasFailed.set(false);
    const info = await this.data.checkStoreOnline({ languageCode, store_id, group }).catch(() => null);
    if (store_id !== this.state.currentStore()?.store_id) return;
    if (this.language !== this.state.language()) return this.check();
    // Treats a response without success like a failed request, because neither tells whether the store is open.
    if (info && info.success !== false)
      this.state.dispatch(new SetCheckStoreOnlineExpiresNow(Date.now()), new SetCheckStoreInfo(info));
    else {
      this.hasFailed.set(true);
      this.state.dispatch(
        new SetCheckStoreInfo(null),
        new SetCheckStoreOnlineExpiresAt(null),
        new SetCheckStoreOnlineExpiresNow(null),
      );
    }
  }

  /**
   * Shows an alert if the store doesn't take orders of the current order type now, unless the customer has chosen a
   * preorder time. Shows each response only once, and none within `minPause` milliseconds after the last alert.
   */
  showClosedNotice({ minPause = 0 } = {}) {
    const info = this.state.now(state => state.stores.checkStoreOnlineInfo);
    const comments = hoursNote(info);
    const isNeeded = () =>
      this.state.now(
        ({ stores, deliveryMethodAddress }) =>
          info === stores.checkStoreOnlineInfo && !deliveryMethodAddress.selectedPreorderDate,
      );
    if (!info || !comments || info === this.shownInfo || !isNeeded() || !isClosed(info, this.state.orderType())) return;
    if (Date.now() - this.shownAt < minPause) return;
    this.shownInfo = info;
    this.shownAt = Date.now();
    this.state.dispatch(new SetCheckStoreOnlineExpiresAt(info.expires_at ?? null));
    // Shows the store's name, because other stores of the group may be open.
    const header = storeName(this.state.currentStore() ?? {}, this.state.language());
    void this.dialogs.alert(comments, { id: 'checkStoreOnlineAlert', header, whenIdle: isNeeded });
  }

  private needsCheck() {
    const { checkStoreOnlineExpiresAt: expiresAt, checkStoreOnlineExpiresNow: checkedAt } = this.state.now(
      state => state.groupApp,
    );
    const isExpired = !!expiresAt && Number(expiresAt) < Date.now();
    return isExpired || Date.now() - (checkedAt ?? 0) > fiveMinutes || this.language !== this.state.language();
  }
}

/** Returns the store's note about its hours. The server sends line breaks as a backslash and an "n". */
export const hoursNote = (info?: StoreOnlineInfo | null) => info?.schedule_comments?.replaceAll('\\n', '\n') ?? '';

/**
 * Returns true if the store is closed for the chosen order type. For dine-in, which has no status of its own, and if no
 * order type is chosen, returns true only if the whole store is closed.
 */
export function isClosed(info: StoreOnlineInfo, orderType: OrderType | null) {
  if (['stopStoreActive', 'offSchedule'].includes(info.__reason ?? '')) return true;
  return (orderType === 'delivery' && !info.delivery_status) || (orderType === 'takeaway' && !info.pickup_status);
}
