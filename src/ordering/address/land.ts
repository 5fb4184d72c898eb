// TODO(land): '../../realtime/{analytics,customer-record}', '../../core/uuid'
import { Injectable, inject } from '@angular/core';
import { DataStorageService } from '../../core/data/data-storage';
import type { Address } from '../../core/records/address';
import type { Customer } from '../../core/records/customer';
import { SetUser } from '../../core/store/auth';
import { injectState } from '../../core/store/state';

export const uuid = () => crypto.randomUUID();

@Injectable({ providedIn: 'root' })
export class AnalyticsService {
  vlAnalyticsMessage(_action: string, _details?: { address?: Pick<Address, 'formatted_address'> | null }) {}
}

@Injectable({ providedIn: 'root' })
export class CustomerRecord {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);

  async save(change: (customer: Customer) => Partial<Customer>): Promise<boolean> {
    const { user, qv_token } = this.state.now(state => state.auth);
    if (!user) return false;
    const answer = await this.data.updateCustomerData(qv_token, { updatedData: { ...user, ...change(user) } });
    if (answer.success) this.state.dispatch(new SetUser(answer.data));
    return !!answer.success;
  }
}
