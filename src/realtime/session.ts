import { Injectable } from '@angular/core';
import { SetLogoutFlagTimestamp } from '../core/store/auth';
import { injectState } from '../core/store/state';

/** Who is signed in. Signing in is asked for with `SetNewCustomer`. */
@Injectable({ providedIn: 'root' })
export class Session {
  private readonly state = injectState();

  /** Ends the session. The device forgets the delivery method either way; `keepDelivery` leaves it in the state. */
  signOut({ keepDelivery = false } = {}) {
    this.state.dispatch(new SetLogoutFlagTimestamp(`${keepDelivery ? 'do_not_navigate' : ''}${Date.now()}`));
  }

  /** Ends the session once the customer has agreed. */
  async askSignOut() {
    // TODO(land)
  }
}
