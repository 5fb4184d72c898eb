import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { exhaustMap, filter, firstValueFrom, merge } from 'rxjs';
import { emptyCart } from '../../core/store/empty-cart';
import type { AppState } from '../../core/store/root';
import { selectIsVisitorKnown } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { Session } from '../../customer/session/session';
import { resumed } from '../../platform/app';
import { clock } from '../../ui/dates/clock';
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
  /** Time of the last answer in milliseconds. */
  private answeredAt = 0;

  startListening() {
    // Closes the question when the guest leaves the table, or scans the code of a table, which starts a new order.
    this.state.watch(state => isSeated(state) && orderStart(state)).subscribe(() => this.dialogs.close(alertId));
    // Reads the clock instead of waiting for a timer, because timers stop while a phone sleeps.
    merge(clock, resumed, this.state.watch(isSeated))
      .pipe(
        filter(() => this.isQuestionDue()),
        exhaustMap(() => this.promptForNewOrder()),
      )
      .subscribe();
  }

  /**
   * Returns true if the guest has to confirm that they are still at the table: an hour after the start of the order, and
   * an hour after each answer.
   */
  isQuestionDue(): boolean {
    const start = this.state.now(orderStart);
    return start > 0 && this.state.now(isSeated) && Date.now() - Math.max(start, this.answeredAt) >= hour;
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

  private async promptForNewOrder() {
    const question = await this.questionText();
    const whenIdle = () => this.isQuestionDue();
    const options = { id: alertId, header: alertId, yes: 'new-order', no: 'continue', whenIdle };
    const wantsNewOrder = await this.dialogs.confirm(question, options);
    // If the guest's location is being checked again, the app has closed the question without an answer.
    if (this.state.now(isSeated)) this.answeredAt = Date.now();
    if (!wantsNewOrder) return;
    this.endVisit();
    if (!this.router.url.includes('home')) void this.router.navigateByUrl('/homepage', { replaceUrl: true });
  }

  /** Returns the question whether to continue the order. Names the table if the store has several tables. */
  private async questionText(): Promise<string> {
    const name = this.state.now(state => state.deliveryMethodAddress.selectedDineInTable?.name);
    const result = await this.tables.fetch(this.state.currentStore()?.store_id ?? '').catch(() => null);
    const message = 'do-you-want-to-continue-your-current-dine-in-order';
    if (!name || (result?.success && result.tables.length === 1)) return message;
    return `${this.translateService.instant(`${message}-at-table`)} ${this.translateService.instant(`${name}`)}?`;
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
