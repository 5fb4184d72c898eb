import { DestroyRef, inject } from '@angular/core';
import { responseOrNull } from '../core/data/data-storage';
import type { ApiResponse } from '../core/data/responses';
import type { ApiResult } from '../core/records/api-result';
import { type Dialogs, injectDialogs } from './dialogs';

/** Says why something could not be taken, and waits until that is read. */
export async function showError(dialogs: Dialogs, result: ApiResult | null | undefined) {
  if (result) await dialogs.alert(dialogs.errorText(result), { backdropDismiss: false });
  else if (result === null) await dialogs.alertUnreachable();
}

/**
 * Hands over a good answer of the server. After a refusal or a failure there is none, and the customer has been told,
 * unless they have signed out or the component that asked is gone. With `ofConsequence` they are told even when it is
 * gone.
 */
export function injectWithErrorAlert({ ofConsequence = false } = {}) {
  const dialogs = injectDialogs();
  const owner = inject(DestroyRef);

  return async <A>(request: Promise<ApiResponse<A>>) => {
    const result = await responseOrNull(request);
    if (result?.success) return result;
    if (result !== undefined && (ofConsequence || !owner.destroyed))
      void (result ? dialogs.alertError(result) : dialogs.alertUnreachable());
    return undefined;
  };
}
