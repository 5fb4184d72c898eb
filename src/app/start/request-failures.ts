import { Injectable, inject } from '@angular/core';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { Language } from './language';

const message = 'errorMessages.something-went-wrong-check-your-internet-connection';
const cancel = { text: 'cancel', role: 'cancel' };

/** Tells the customer of failed requests, and offers a restart where the app cannot go on without the answer. */
@Injectable({ providedIn: 'root' })
export class RequestFailures {
  private readonly language = inject(Language);
  private readonly dialogs = injectDialogs();

  constructor() {
    injectState()
      .watch(state => state.requestsErrorHandling.requestsErrorsArray, { audit: 200 })
      .subscribe(list => {
        const failed = list.filter(({ request }) => !request);
        if (!failed.length) return;
        if (failed.some(({ restartApp }) => restartApp)) void this.offerRestart();
        else void this.dialogs.alert(message, { buttons: [cancel, 'ok'] });
      });
  }

  async offerRestart() {
    await this.language.speak();
    const again = await this.dialogs.confirm(message, { kind: 'restart-app', yes: 'restart-app' });
    if (again) location.reload();
  }
}
