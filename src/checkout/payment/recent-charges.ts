import { Injectable, inject, signal } from '@angular/core';
import { omit } from 'es-toolkit';
import { LocalStorage } from '../../core/data/local-storage';
import type { OrderKey } from '../../core/data/requests';
import type { PaymentTarget } from './payable';

/** How long the server may list an order as unpaid after its card was charged, in milliseconds. */
const delay = 60_000;

const keyOf = ({ store_id, order_id }: Pick<PaymentTarget, 'store_id' | 'order_id'>) => `${store_id}/${order_id}`;

/**
 * Orders for which a saved card was charged, or may have been, in the last minute. Nothing else tells that they must not
 * be paid again, so all windows share the list, and it survives a reload.
 */
@Injectable({ providedIn: 'root' })
export class RecentCharges {
  private readonly localStorage = inject(LocalStorage);
  /** When each order was charged. */
  private readonly charges = signal(this.localStorage.read('recentCharges') ?? {});

  constructor() {
    this.localStorage.changes('recentCharges').subscribe(({ now }) => this.charges.set(now ?? {}));
  }

  /** Returns until when the order may be listed as unpaid although it is paid; 0 without a charge. */
  pendingUntil(target: PaymentTarget): number {
    const charged_at = target.type === 'order' && this.charges()[keyOf(target)];
    return charged_at ? charged_at + delay : 0;
  }

  isPending(target: PaymentTarget): boolean {
    return this.pendingUntil(target) > Date.now();
  }

  /** Begins the minute, or begins it anew. */
  add(order: OrderKey) {
    this.save({ ...this.charges(), [keyOf(order)]: Date.now() });
  }

  /** The card was not charged after all. */
  remove(order: OrderKey) {
    this.save(omit(this.charges(), [keyOf(order)]));
  }

  private save(charges: Record<string, number>) {
    const isRecent = ([, charged_at]: [string, number]) => charged_at + delay > Date.now();
    const recent = Object.fromEntries(Object.entries(charges).filter(isRecent));
    this.charges.set(recent);
    this.localStorage.write('recentCharges', recent);
  }
}
