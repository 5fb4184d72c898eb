import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, filter, firstValueFrom, switchMap, take, takeUntil, timer } from 'rxjs';
import { emptyCart } from '../../core/store/empty-cart';
import type { AppState } from '../../core/store/root';
import { selectIsVisitorKnown } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { Session } from '../../customer/session/session';
import { injectDialogs } from '../../ui/dialogs';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { Tables } from './tables';

const hour = 3_600_000;
const alertId = 'on-going-order';

/**
 * Asks guests every hour whether they want to continue their dine-in order or start a new one. For a new order, clears
 * the table and the cart.
 */
@Injectable({ providedIn: 'root' })
export class DineInValidationsService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly translateService = inject(TranslateService);
  private readonly router = inject(Router);
  private readonly session = inject(Session);
  private readonly deliveryMethod = inject(DeliveryMethod);
  private readonly tables = inject(Tables);

  startListening() {
    // Closes the question when the guest leaves the table, or scans the code of a table, which starts a new order.
    this.state.watch(state => isSeated(state) && orderStart(state)).subscribe(() => this.dialogs.close(alertId));
    this.state
      .watch(orderStart)
      .pipe(switchMap(start => (start ? this.hourlyQuestions(start) : EMPTY)))
      .subscribe(question => void this.promptForNewOrder(question));
  }

  /**
   * Clears the table. Once the customer's record has loaded, signs out guests who use the table's own account, since
   * that account can only order at the table.
   */
  async leaveTable() {
    this.deliveryMethod.clear();
    await firstValueFrom(this.state.watch(selectIsVisitorKnown).pipe(filter(Boolean)));
    if (this.state.user()?.only_dinein && !this.state.now(isAtTable)) this.session.signOut({ keepDelivery: true });
  }

  /** Removes the guest's table, cart and account, so that the next guest at this table starts fresh. */
  endVisit() {
    this.deliveryMethod.clear();
    this.state.dispatch(...this.state.now(emptyCart));
    if (this.state.user()?.only_dinein) this.session.signOut();
  }

  /** Emits the question whether to continue the order, every hour after `start`. */
  private hourlyQuestions(start: number) {
    return timer(0, hour + 1000).pipe(
      filter(() => Date.now() - start >= hour),
      // Waits up to four seconds for the check of the guest's location (`isSeated`). If it takes longer, asks only an
      // hour later.
      switchMap(() => this.state.watch(isSeated).pipe(filter(Boolean), take(1), takeUntil(timer(4000)))),
      switchMap(() => this.questionText()),
    );
  }

  private async promptForNewOrder(question: string) {
    const whenIdle = () => this.state.now(isSeated);
    const options = { id: alertId, header: alertId, yes: 'new-order', no: 'continue', whenIdle };
    if (!(await this.dialogs.confirm(question, options))) return;
    this.endVisit();
    if (!this.router.url.includes('home')) void this.router.navigateByUrl('/homepage', { replaceUrl: true });
  }

  /** Returns the question whether to continue the order. Names the table if the store has several tables. */
  private async questionText(): Promise<string> {
    const name = this.state.now(state => state.deliveryMethodAddress.selectedDineInTable?.name);
    const result = await this.tables.fetch(this.state.currentStore()?.store_id ?? '').catch(() => null);
    const message = 'do-you-want-to-continue-your-current-dine-in-order';
    if (!name || (result?.success && result.tables.length === 1)) return message;
    return `${this.translateService.instant(`${message}-at-table`)} ${this.translateService.instant(name)}?`;
  }
}

const isAtTable = ({ deliveryMethodAddress }: AppState) => !!deliveryMethodAddress.dineIn;

/** Returns true if the guest is at a table and the check of their location is finished. */
const isSeated = (state: AppState) =>
  isAtTable(state) && state.deliveryMethodAddress.noLocationDineInModalOpen === 'closed';

/**
 * Returns the start time of the dine-in order. Returns 0 if there is none, and for waiters (`fennicQvUser`), who are
 * never asked whether to start a new order.
 */
const orderStart = (state: AppState) =>
  isAtTable(state) && !state.auth.user?.fennicQvUser
    ? Number(state.deliveryMethodAddress.dineInOrderStartTimestamp)
    : 0;
