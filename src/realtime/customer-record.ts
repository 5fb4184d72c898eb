import { Injectable, inject } from '@angular/core';
import { Mutex } from 'es-toolkit';
import { DataStorageService } from '../core/data/data-storage';
import type { Customer } from '../core/records/customer';
import { SetUser } from '../core/store/auth';
import { injectState } from '../core/store/state';
import { injectDialogs } from '../ui/dialogs';

/** The only way to change the signed-in customer. */
@Injectable({ providedIn: 'root' })
export class CustomerRecord {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly turn = new Mutex();

  /**
   * Saves a change of the customer. The server takes whole records, so the changes go one after the other, each made
   * on what the one before has left. Answers false when nothing was saved, which the customer is told unless `quiet`.
   */
  async save(change: (customer: Customer) => Partial<Customer>, { quiet = false } = {}): Promise<boolean> {
    const customer_id = this.customer()?.customer_id;
    await this.turn.acquire();
    try {
      const customer = this.customer();
      if (!customer || customer.customer_id !== customer_id) return false;
      const problem = await this.send({ ...customer, ...change(customer) });
      if (problem && !quiet) void this.dialogs.toast(problem);
      return !problem;
    } finally {
      this.turn.release();
    }
  }

  /** Answers why it was not saved. */
  private async send(updatedData: Customer): Promise<string | undefined> {
    try {
      const token = this.state.now(state => state.auth.qv_token);
      const answer = await this.data.updateCustomerData(token, { updatedData });
      if (!answer.success) return this.dialogs.reason(answer);
      if (this.customer()?.customer_id === updatedData.customer_id) this.state.dispatch(new SetUser(answer.data));
      return undefined;
    } catch {
      return 'errorMessages.error: There was an error on saving';
    }
  }

  private customer() {
    return this.state.now(state => state.auth.user);
  }
}
