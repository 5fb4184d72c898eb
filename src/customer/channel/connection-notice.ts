import { Injectable } from '@angular/core';
import { delay, of, switchMap } from 'rxjs';
import { injectState } from '../../core/store/state';
import { whileVisible } from '../../platform/app';
import { injectDialogs } from '../../ui/dialogs';

const message = 'errorMessages.no_internet_connection';

/** Shows a message if the connection is lost for more than six seconds. */
@Injectable({ providedIn: 'root' })
export class ConnectionNotice {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();

  startListening() {
    const { dialogs } = this;
    const connection = this.state.watch(state => state.auth.internetConnectedFlag);
    // Ignores lost connections while the app is in the background, because phones then close the connection anyway.
    whileVisible(connection, true)
      .pipe(switchMap(isConnected => (isConnected ? of(isConnected) : of(isConnected).pipe(delay(6000)))))
      .subscribe(isConnected => {
        if (isConnected) dialogs.close(message);
        else {
          const buttons = [{ text: 'OK', role: 'cancel' }];
          void dialogs.toast(message, { id: message, header: 'alert', position: 'bottom', duration: 0, buttons });
        }
      });
  }
}
