import { Injectable, inject } from '@angular/core';
import type { GroupApp } from '../../core/records/group';
import { injectDialogs } from '../../ui/dialogs';
import { blockStorePopup } from '../popups';
import { RequestFailures } from './request-failures';

type Reason = Pick<GroupApp, 'onlyOrderAppSuspendedMessageTranslations' | 'onlyOrderAppSuspendedButtons'>;

/** Covers the app while it takes no orders. */
@Injectable({ providedIn: 'root' })
export class AppBlock {
  private readonly dialogs = injectDialogs();
  private readonly failures = inject(RequestFailures);

  /** Shows the group's message and buttons, or a general message without them. */
  async show({ onlyOrderAppSuspendedMessageTranslations, onlyOrderAppSuspendedButtons }: Reason = {}) {
    // If the popup fails to load, `offerRestart()` blocks the app meanwhile.
    while (!(await blockStorePopup.load().catch(() => null))) await this.failures.offerRestart();
    await this.dialogs.open(blockStorePopup, {
      onlyOrderAppSuspendedMessageTranslations,
      onlyOrderAppSuspendedButtons,
    });
  }
}
