import { Injectable, inject } from '@angular/core';
import { Mutex } from 'es-toolkit';
import { filter, firstValueFrom } from 'rxjs';
import { DataStorageService, isSessionOver } from '../../core/data/data-storage';
import { usableCustomer } from '../../core/data/response-validation';
import type { Customer } from '../../core/records/customer';
import { ClearQvToken, SetUser } from '../../core/store/auth';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';

/** What the customer hears of a save. */
export interface SaveOptions {
  /** Nothing at all. */
  quiet?: boolean;
  /** This, when it fails, in place of the server's reason. */
  failure?: string;
}

type Change = (customer: Customer) => Partial<Customer>;

/** The only way to change the signed-in customer, here and on the server. */
@Injectable({ providedIn: 'root' })
export class CustomerRecord {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private mutex = new Mutex();
  /** What is saved next. Whatever comes until it is sent goes along: on a slow line each save takes seconds. */
  private pendingSave?: { changes: Change[]; problem: Promise<string | null> };
  /** Counts the starts and the ends of saves: what was asked for before either may be older than what was saved. */
  private saveCount = 0;

  constructor() {
    // What was still being saved for the customer before no longer matters.
    this.state.each(ClearQvToken).subscribe(() => {
      this.mutex = new Mutex();
      this.pendingSave = undefined;
    });
  }

  /**
   * For requests whose answer may bring the customer's record: called before the request, it gives what takes the
   * record afterwards. One that a save has overtaken, or whose customer has signed out since, is dropped; the answer
   * is whether it was taken.
   */
  beginUpdate(): (record: Customer | null | undefined) => boolean {
    const { saveCount } = this;
    const session = this.session();
    return record => {
      const customer = record && usableCustomer(record);
      if (!customer || saveCount !== this.saveCount) return false;
      if (session === null || session !== this.session()) return false;
      this.state.dispatch(new SetUser(customer));
      return true;
    };
  }

  /**
   * Saves a change of the customer. The server takes whole records, so each change is made on the newest one that it
   * has: another window, or another device, may have saved something since this one last asked. Until it is known whose
   * record it is, the change waits. Answers false when nothing was saved, which the customer is told unless `quiet`.
   */
  async save(change: Change, { quiet, failure }: SaveOptions = {}): Promise<boolean> {
    const session = this.session();
    if (session === null) return false;
    if (this.pendingSave) this.pendingSave.changes.push(change);
    else {
      const changes = [change];
      this.pendingSave = { changes, problem: this.send(changes) };
    }
    try {
      const problem = await this.pendingSave.problem;
      if (session !== this.session()) return false;
      if (problem && !quiet) void this.dialogs.toast(failure ?? problem);
      return problem === null;
    } catch (error) {
      if (session === this.session() && !quiet && !isSessionOver(error))
        void this.dialogs.toast(failure ?? 'errorMessages.error: There was an error on saving');
      return false;
    }
  }

  /** Answers why the server refused, with null when it didn't. */
  private async send(changes: Change[]): Promise<string | null> {
    const { mutex } = this;
    const hasSignedOut = () => mutex !== this.mutex;
    await mutex.acquire();
    try {
      await this.customerLoaded();
      if (hasSignedOut()) throw new Error('Signed out');
      const newest = await this.data
        .getCustomerData({})
        .finally(() => hasSignedOut() || (this.pendingSave = undefined));
      if (!newest.success) return this.dialogs.errorText(newest);
      // What is sent replaces the whole record: it must not be made from nothing, nor from another customer's.
      const { customer_id } = newest.user ?? {};
      if (!customer_id || customer_id !== this.state.user()?.customer_id) throw new Error('Not the customer');
      const updatedData = changes.reduce((customer, change) => ({ ...customer, ...change(customer) }), newest.user);
      this.saveCount++;
      const saved = await this.data.updateCustomerData({ updatedData }).finally(() => this.saveCount++);
      if (!saved.success) return this.dialogs.errorText(saved);
      // Not every answer brings the record that was saved.
      const updateRecord = this.beginUpdate();
      if (!updateRecord(saved.data)) updateRecord(updatedData);
      return null;
    } finally {
      mutex.release();
    }
  }

  private customerLoaded() {
    return firstValueFrom(this.state.watch(({ auth }) => !!auth.user || !auth.qv_token).pipe(filter(Boolean)));
  }

  /** Lasts from a sign-in to its end, however often the token is renewed; null for a guest. */
  private session() {
    return this.state.now(({ auth }) => (auth.qv_token ? auth.session : null));
  }
}
