import { DestroyRef, inject, signal } from '@angular/core';
import { filter } from 'rxjs';
import type { ApiResult } from '../../core/records/api-result';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';

/**
 * Returns a loader for one of the customer's lists. If loading fails, the loader shows an alert or a toast. Without a
 * connection and without an older list, the page shows the error instead, with a button to retry (`app-list-status`).
 */
export function injectListLoader(load: () => Promise<ApiResult | null | undefined>, currentList: () => unknown) {
  const dialogs = injectDialogs();
  const destroyRef = inject(DestroyRef);
  const [loading, failed] = [signal(false), signal(false)];

  return {
    loading: loading.asReadonly(),
    failed: failed.asReadonly(),
    async load() {
      loading.set(true);
      const response = await load();
      loading.set(false);
      failed.set(!response?.success);
      if (destroyRef.destroyed || response?.success) return;
      if (response) void dialogs.toast(dialogs.serverMessage(response));
      else if (response === null && currentList()) void dialogs.alertUnreachable();
    },
  };
}

/** Like `injectListLoader`, but loads immediately, and again when another customer signs in. */
export function injectCustomerListLoader(...args: Parameters<typeof injectListLoader>) {
  const list = injectListLoader(...args);
  injectState()
    .watch(({ auth }) => auth.user?.customer_id)
    .pipe(filter(Boolean))
    .subscribe(() => void list.load());
  return list;
}

export type ListLoader = ReturnType<typeof injectListLoader>;
