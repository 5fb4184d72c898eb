import { Injectable } from '@angular/core';
import { delay, of, switchMap } from 'rxjs';
import { injectState } from '../../core/store/state';
import { whileSeen } from '../../platform/app';
import { injectDialogs } from '../../ui/dialogs';

const message = 'errorMessages.no_internet_connection';

/** Tells of a lost connection unless it is back soon. */
@Injectable({ providedIn: 'root' })
export class ConnectionNotice {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();

  startListening() {
    const { dialogs } = this;
    const connected = this.state.watch(state => state.auth.internetConnectedFlag);
    // A phone that is put away cuts the connection: its customer must not hear of that on coming back.
    whileSeen(connected, true)
      .pipe(switchMap(isConnected => (isConnected ? of(isConnected) : of(isConnected).pipe(delay(6000)))))
      .subscribe(up => {
        if (up) dialogs.close(message);
        else {
          const buttons = [{ text: 'OK', role: 'cancel' }];
          void dialogs.toast(message, { id: message, header: 'alert', position: 'bottom', duration: 0, buttons });
        }
      });
  }
}
