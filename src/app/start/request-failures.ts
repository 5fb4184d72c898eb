import { Injectable, inject } from '@angular/core';
import { AddOrUpdateRequestsErrorHandling, type RequestErrorEntry } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { reportSyntaxError } from '../../start-failure';
import { injectDialogs } from '../../ui/dialogs';
import { Language } from './language';

const alertMessage = 'errorMessages.something-went-wrong-check-your-internet-connection';
const alertId = 'restart-app';
const cancelButton = { text: 'cancel', role: 'cancel' };

/** Returns the action that offers a restart if the app can't start because a request has failed. */
export const requireRestart = (id: RequestErrorEntry['id']) =>
  new AddOrUpdateRequestsErrorHandling({ id, request: false, restartApp: true });

/** Alerts the customer about failed requests, and offers a restart if the app needs the response. */
@Injectable({ providedIn: 'root' })
export class RequestFailures {
  private readonly state = injectState();
  private readonly language = inject(Language);
  private readonly dialogs = injectDialogs();
  private restartPrompt?: Promise<void>;
  private isRestartNeeded = false;

  startListening() {
    this.state
      .watch(state => state.requestsErrorHandling.requestsErrorsArray, { audit: 200 })
      .subscribe(requests => {
        const failedRequests = requests.filter(({ request }) => !request);
        if (!failedRequests.length) return;
        this.isRestartNeeded = failedRequests.some(({ restartApp }) => restartApp);
        if (this.isRestartNeeded) void this.offerRestart();
        else void this.dialogs.alert(alertMessage, { buttons: [cancelButton, 'ok'] });
      });
  }

  /** Offers a restart of the app. Resolves if the customer declines it. */
  offerRestart(error?: unknown): Promise<void> {
    if (error instanceof SyntaxError && !this.restartPrompt) reportSyntaxError(error);
    this.restartPrompt ??= this.confirmRestart().finally(() => (this.restartPrompt = undefined));
    return this.restartPrompt;
  }

  /** Closes the offer of a restart, unless the app can't continue without one. */
  withdrawRestart() {
    if (!this.isRestartNeeded) this.dialogs.close(alertId);
  }

  private async confirmRestart() {
    await this.language.loadTexts();
    // Repeats the alert as long as the app can't continue without a restart.
    do {
      // `alertLoadFailure()` may have opened an alert with the same id. Closes that alert first: otherwise `confirm()`
      // would return at once, and this loop would never pause.
      this.dialogs.close(alertId);
      if (await this.dialogs.confirm(alertMessage, { id: alertId, yes: 'restart-app' })) return location.reload();
    } while (this.isRestartNeeded);
  }
}
