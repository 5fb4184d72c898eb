import { DestroyRef, inject } from '@angular/core';
import { responseOrNull } from '../core/data/data-storage';
import type { ApiResponse } from '../core/data/responses';
import type { ApiResult } from '../core/records/api-result';
import { type Dialogs, injectDialogs } from './dialogs';

/**
 * Shows why a request failed; resolves once the customer has closed the alert. Shows nothing for `undefined`, which
 * means that the session is over.
 */
export async function showError(dialogs: Dialogs, result: ApiResult | null | undefined) {
  if (result) await dialogs.alert(dialogs.serverMessage(result), { backdropDismiss: false });
  else if (result === null) await dialogs.alertUnreachable();
}

/**
 * Returns a function that resolves with the result of a successful request. If the request fails, the function alerts
 * the customer and resolves with undefined. It shows no alert if the customer has signed out. If the component was
 * destroyed meanwhile, it shows an alert only with `alertAfterDestroy`.
 */
export function injectWithErrorAlert({ alertAfterDestroy = false } = {}) {
  const dialogs = injectDialogs();
  const destroyRef = inject(DestroyRef);

  return async <A>(request: Promise<ApiResponse<A>>) => {
    const result = await responseOrNull(request);
    if (result?.success) return result;
    if (result !== undefined && (alertAfterDestroy || !destroyRef.destroyed))
      void (result ? dialogs.alertError(result) : dialogs.alertUnreachable());
    return undefined;
  };
}
