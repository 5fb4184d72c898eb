import { Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { DataStorageService } from '../../core/data/data-storage';
import type { StoreOnlineInfo } from '../../core/records/store';
import { SetCheckStoreInfo, SetCheckStoreOnlineExpiresAt, SetCheckStoreOnlineExpiresNow } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { resumed } from '../../platform/app';
import { injectDialogs } from '../../ui/dialogs';
import { storeName } from '../../ui/texts/store-name';

const fiveMinutes = 5 * 60 * 1000;

/** Tells whether the current store takes orders now; the server alone decides. */
@Injectable({ providedIn: 'root' })
export class StoreOnlineCheck {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  /** The last answer of which the customer has heard. */
  private shownInfo: StoreOnlineInfo | null = null;
  /** In which the last answer has its words. */
  private language: string | null = null;
  /** The server was asked, and has not said. */
  readonly hasFailed = signal(false);

  constructor() {
    // Whoever comes back hours later may find it open, or closed.
    resumed.pipe(takeUntilDestroyed()).subscribe(() => void this.ask());
  }

  /** Asks the server, unless its last answer still holds. */
  async ask(): Promise<void> {
    const store_id = this.state.currentStore()?.store_id;
    const group = this.state.group()?.group;
    if (!store_id || !group || !this.needsCheck()) return;
    const languageCode = (this.language = this.state.language());
    this.hasFailed.set(false);
    const info = await this.data.checkStoreOnline({ languageCode, store_id, group }).catch(() => null);
    if (store_id !== this.state.currentStore()?.store_id) return;
    if (this.language !== this.state.language()) return this.ask();
    // A refusal says as little about the store as no answer.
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

  /** Says so, once for each answer, when the store does not take the order that the customer is about to begin. */
  showClosedNotice() {
    const { stores, deliveryMethodAddress } = this.state.now(state => state);
    const info = stores.checkStoreOnlineInfo;
    const comments = hoursNote(info);
    if (!info || !comments || info === this.shownInfo || !isClosed(info, deliveryMethodAddress.orderPickup)) return;
    this.shownInfo = info;
    this.state.dispatch(new SetCheckStoreOnlineExpiresAt(info.expires_at ?? null));
    // Names the store, since others of the group may be open.
    const header = storeName(this.state.currentStore() ?? {}, this.state.language());
    const isCurrent = () => info === this.state.now(state => state.stores.checkStoreOnlineInfo);
    void this.dialogs.alert(comments, { id: 'checkStoreOnlineAlert', header, whenIdle: isCurrent });
  }

  private needsCheck() {
    const { checkStoreOnlineExpiresAt: expiresAt, checkStoreOnlineExpiresNow: checkedAt } = this.state.now(
      state => state.groupApp,
    );
    const isExpired = !!expiresAt && Number(expiresAt) < Date.now();
    return isExpired || Date.now() - (checkedAt ?? 0) > fiveMinutes || this.language !== this.state.language();
  }
}

/** What its customers should know about the hours of today. A line break travels as two characters. */
export const hoursNote = (info?: StoreOnlineInfo | null) => info?.schedule_comments?.replaceAll('\\n', '\n') ?? '';

/** Whether the store is closed for the chosen method; before one is chosen, whether it is closed for all. */
export function isClosed(info: StoreOnlineInfo, orderPickup: boolean | null) {
  if (['stopStoreActive', 'offSchedule'].includes(info.__reason ?? '')) return true;
  if (orderPickup === null) return false;
  return !(orderPickup ? info.pickup_status : info.delivery_status);
}
