import { Injectable, inject } from '@angular/core';
import { Mutex, isEmptyObject } from 'es-toolkit';
import { DataStorageService } from '../core/data/data-storage';
import type { Customer } from '../core/records/customer';
import { SetUser } from '../core/store/auth';
import { injectState } from '../core/store/state';
import { injectDialogs } from '../ui/dialogs';

/** The only way to change the signed-in customer, here and on the server. */
@Injectable({ providedIn: 'root' })
export class CustomerRecord {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly turn = new Mutex();
  private saves = 0;

  /**
   * For requests whose answer may bring the customer's record: called before the request, it gives what takes the
   * record afterwards. One that a save has overtaken, or whose customer is no longer here, is dropped.
   */
  expect(): (record: Customer | null | undefined) => void {
    const { saves } = this;
    const customer_id = this.customer()?.customer_id;
    return record => {
      if (!record || isEmptyObject(record)) return;
      if (saves !== this.saves || customer_id !== this.customer()?.customer_id) return;
      this.state.dispatch(new SetUser(record));
    };
  }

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
    this.saves++;
    const take = this.expect();
    try {
      const answer = await this.data.updateCustomerData({ updatedData });
      if (!answer.success) return this.dialogs.reason(answer);
      take(answer.data);
      return undefined;
    } catch {
      return 'errorMessages.error: There was an error on saving';
    }
  }

  private customer() {
    return this.state.now(state => state.auth.user);
  }
}
