import { Injectable, inject, signal } from '@angular/core';
import { omit } from 'es-toolkit';
import { LocalStorage } from '../../core/data/local-storage';
import type { OrderKey } from '../../core/data/requests';
import type { Payable } from './payable';

/** Milliseconds after a charge during which the server may still list the order as unpaid. */
const pendingDuration = 60_000;

const keyOf = ({ store_id, order_id }: Pick<Payable, 'store_id' | 'order_id'>) => `${store_id}/${order_id}`;

/**
 * Orders that were paid by saved card in the last minute, or may have been. They must not be paid again, although the
 * server may still list them as unpaid. They are stored in localStorage, for other windows and after a reload.
 */
@Injectable({ providedIn: 'root' })
export class RecentCharges {
  private readonly localStorage = inject(LocalStorage);
  /** Time of the charge, by store and order. */
  private readonly charges = signal(this.localStorage.read('recentCharges') ?? {});

  constructor() {
    this.localStorage.changes('recentCharges').subscribe(({ now }) => this.charges.set(now ?? {}));
  }

  /** Returns the time until which the server may list a paid order as unpaid; 0 if no card was charged for it. */
  pendingUntil(payable: Payable): number {
    const chargedAt = payable.type === 'order' && this.charges()[keyOf(payable)];
    return chargedAt ? chargedAt + pendingDuration : 0;
  }

  isPending(payable: Payable): boolean {
    return this.pendingUntil(payable) > Date.now();
  }

  /** Saves the current time as the time when a card was charged for the order. */
  add(order: OrderKey) {
    this.save({ ...this.charges(), [keyOf(order)]: Date.now() });
  }

  /** Removes an order whose card was not charged after all. */
  remove(order: OrderKey) {
    this.save(omit(this.charges(), [keyOf(order)]));
  }

  private save(charges: Record<string, number>) {
    const isRecent = ([, chargedAt]: [string, number]) => chargedAt + pendingDuration > Date.now();
    const recentCharges = Object.fromEntries(Object.entries(charges).filter(isRecent));
    this.charges.set(recentCharges);
    this.localStorage.write('recentCharges', recentCharges);
  }
}
