import { inject, signal } from '@angular/core';
import { DataStorageService } from '../core/data/data-storage';
import { injectDialogs } from '../ui/dialogs';
import { injectWithErrorAlert } from '../ui/with-error-alert';

/** Requests the deletion of the account. The customer completes it with the instructions in an SMS. */
export function injectDeleteAccount() {
  const data = inject(DataStorageService);
  const dialogs = injectDialogs();
  const withErrorAlert = injectWithErrorAlert({ alertAfterDestroy: true });
  const isRequesting = signal(false);

  async function request() {
    if (isRequesting()) return;
    if (!(await dialogs.confirm('account-settings.are-you-sure-that-you-want-to-delete-account'))) return;
    isRequesting.set(true);
    const response = await withErrorAlert(data.deleteAccount());
    isRequesting.set(false);
    if (response) void dialogs.alert('account-settings.soon-you-will-receive-an-sms-for-deliting-account');
  }

  return { isRequesting: isRequesting.asReadonly(), request };
}
