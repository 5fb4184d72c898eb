import { Injectable, inject } from '@angular/core';
import { Mutex } from 'es-toolkit';
import { filter, firstValueFrom } from 'rxjs';
import { DataStorageService, isSessionOver } from '../../core/data/data-storage';
import { usableCustomer } from '../../core/data/response-validation';
import type { Customer } from '../../core/records/customer';
import { ClearQvToken, SetUser } from '../../core/store/auth';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';

/** Options for the message after a save. */
export interface SaveOptions {
  /** Shows no message at all. */
  quiet?: boolean;
  /** Message after a failure; by default the server's reason. */
  failure?: string;
}

type Change = (customer: Customer) => Partial<Customer>;

/** Changes the record of the signed-in customer on the server and in the state. All changes go through this service. */
@Injectable({ providedIn: 'root' })
export class CustomerRecord {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private mutex = new Mutex();
  /**
   * Save that is not sent yet. Further changes are added to it, because each save takes seconds on a slow connection.
   */
  private pendingSave?: { changes: Change[]; problem: Promise<string | null> };
  /**
   * Increases when a save starts and when it ends. If the number has changed since a record was requested, that record
   * may be outdated.
   */
  private saveCount = 0;

  constructor() {
    // Saves of the former customer must not delay those of the next one.
    this.state.each(ClearQvToken).subscribe(() => {
      this.mutex = new Mutex();
      this.pendingSave = undefined;
    });
  }

  /**
   * Call this before a request whose response may include the customer's record.
   *
   * The returned function puts the record into the state and returns true. If a save or a sign-out has happened since
   * the call, it does nothing and returns false.
   */
  beginUpdate(): (record: Customer | null | undefined) => boolean {
    const { saveCount } = this;
    const sessionNumber = this.sessionNumber();
    return record => {
      const customer = record && usableCustomer(record);
      if (!customer || saveCount !== this.saveCount) return false;
      if (sessionNumber === null || sessionNumber !== this.sessionNumber()) return false;
      this.state.dispatch(new SetUser(customer));
      return true;
    };
  }

  /**
   * Saves a change, once the customer is identified. Since the server replaces the whole record, `change` is applied to
   * the latest record, which another window or device may have changed.
   *
   * Resolves with false after a failure. The customer then sees a message, unless `quiet` is set.
   */
  async save(change: Change, { quiet, failure }: SaveOptions = {}): Promise<boolean> {
    const sessionNumber = this.sessionNumber();
    if (sessionNumber === null) return false;
    if (this.pendingSave) this.pendingSave.changes.push(change);
    else {
      const changes = [change];
      this.pendingSave = { changes, problem: this.send(changes) };
    }
    try {
      const problem = await this.pendingSave.problem;
      if (sessionNumber !== this.sessionNumber()) return false;
      if (problem && !quiet) void this.dialogs.toast(failure ?? problem);
      return problem === null;
    } catch (error) {
      if (sessionNumber === this.sessionNumber() && !quiet && !isSessionOver(error))
        void this.dialogs.toast(failure ?? 'errorMessages.error: There was an error on saving');
      return false;
    }
  }

  /** Sends the changes. Resolves with the reason if the server refuses them, otherwise with `null`. */
  private async send(changes: Change[]): Promise<string | null> {
    const { mutex } = this;
    const hasSignedOut = () => mutex !== this.mutex;
    await mutex.acquire();
    try {
      await this.whenCustomerLoaded();
      if (hasSignedOut()) throw new Error('Signed out');
      const latestResponse = await this.data
        .getCustomerData({})
        .finally(() => hasSignedOut() || (this.pendingSave = undefined));
      if (!latestResponse.success) return this.dialogs.serverMessage(latestResponse);
      // The server replaces the whole record, so an incomplete record or another customer's record must not be sent.
      const { customer_id } = latestResponse.user ?? {};
      if (!customer_id || customer_id !== this.state.user()?.customer_id) throw new Error('Not the customer');
      const updatedData = changes.reduce(
        (customer, change) => ({ ...customer, ...change(customer) }),
        latestResponse.user,
      );
      this.saveCount++;
      const saveResponse = await this.data.updateCustomerData({ updatedData }).finally(() => this.saveCount++);
      if (!saveResponse.success) return this.dialogs.serverMessage(saveResponse);
      // Some responses don't include the saved record. The state then gets the record that was sent.
      const updateRecord = this.beginUpdate();
      if (!updateRecord(saveResponse.data)) updateRecord(updatedData);
      return null;
    } finally {
      mutex.release();
    }
  }

  private whenCustomerLoaded() {
    return firstValueFrom(this.state.watch(({ auth }) => !!auth.user || !auth.qv_token).pipe(filter(Boolean)));
  }

  /** Returns the number of the session; `null` for a guest. The number stays the same when the token is renewed. */
  private sessionNumber() {
    return this.state.now(({ auth }) => (auth.qv_token ? auth.session : null));
  }
}
