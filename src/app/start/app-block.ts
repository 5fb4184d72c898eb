import { Injectable, inject } from '@angular/core';
import type { GroupApp } from '../../core/records/group';
import { injectDialogs } from '../../ui/dialogs';
import { blockStorePopup } from '../popups';
import { RequestFailures } from './request-failures';

type Reason = Pick<GroupApp, 'onlyOrderAppSuspendedMessageTranslations' | 'onlyOrderAppSuspendedButtons'>;

/** Covers the app when it takes no orders. */
@Injectable({ providedIn: 'root' })
export class AppBlock {
  private readonly dialogs = injectDialogs();
  private readonly failures = inject(RequestFailures);

  /** Without a reason of the group's own, customers read the common one. */
  async show({ onlyOrderAppSuspendedMessageTranslations, onlyOrderAppSuspendedButtons }: Reason = {}) {
    // Until the cover is there, the question of a restart takes its place: neither lets the customer into the app.
    while (!(await blockStorePopup.load().catch(() => null))) await this.failures.offerRestart();
    await this.dialogs.open(blockStorePopup, {
      onlyOrderAppSuspendedMessageTranslations,
      onlyOrderAppSuspendedButtons,
    });
  }
}
