import { Injectable, inject } from '@angular/core';
import type { GroupApp } from '../../core/records/group';
import { injectDialogs } from '../../ui/dialogs';
import { blockStorePopup } from '../popups';
import { RequestFailures } from './request-failures';

type Suspension = Pick<GroupApp, 'onlyOrderAppSuspendedMessageTranslations' | 'onlyOrderAppSuspendedButtons'>;

/** Covers the app while the group takes no orders. */
@Injectable({ providedIn: 'root' })
export class AppBlock {
  private readonly dialogs = injectDialogs();
  private readonly failures = inject(RequestFailures);

  /** Shows the group's message and buttons. If the group has no message, shows a general one without buttons. */
  async show({ onlyOrderAppSuspendedMessageTranslations, onlyOrderAppSuspendedButtons }: Suspension = {}) {
    // While the popup fails to load, `offerRestart()` blocks the app instead.
    while (!(await blockStorePopup.load().catch(() => null))) await this.failures.offerRestart();
    await this.dialogs.open(blockStorePopup, {
      onlyOrderAppSuspendedMessageTranslations,
      onlyOrderAppSuspendedButtons,
    });
  }
}
