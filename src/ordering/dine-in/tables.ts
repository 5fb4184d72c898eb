import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { DataStorageService } from '../../core/data/data-storage';
import type { DineInTable } from '../../core/records/delivery';
import { SetLoginState, SetQvToken } from '../../core/store/auth';
import { injectState } from '../../core/store/state';
import { Session } from '../../customer/session/session';
import { injectDialogs } from '../../ui/dialogs';
import { injectWithErrorAlert } from '../../ui/with-error-alert';
import { injectContinueToCatalog } from '../delivery-method/continue-to-catalog';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { StoreSwitch } from '../stores/store-switch';

export interface TableChoice {
  store_id: string;
  table: DineInTable;
  /** Key to sign in with the table's own account. */
  auth_key?: string;
}

/** Loads the tables of a store and selects one for the order. */
@Injectable({ providedIn: 'root' })
export class Tables {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly router = inject(Router);
  private readonly session = inject(Session);
  private readonly deliveryMethod = inject(DeliveryMethod);
  private readonly storeSwitch = inject(StoreSwitch);
  private readonly continueToCatalog = injectContinueToCatalog();

  fetch(store_id: string) {
    const device_id = this.state.now(({ platformInfo }) => platformInfo.device_id);
    return this.data.getDineInTables({ group: this.group(), store_id, device_id });
  }

  /**
   * Returns true if choosing the table signs the customer in with the table's account. Customers with an account of
   * their own keep it.
   */
  usesTableAccount({ connected_mobile }: DineInTable): boolean {
    if (!connected_mobile) return false;
    const user = this.state.user();
    if (!user) return this.state.visitor() !== 'unidentified';
    return !!user.only_dinein && user.mobile !== connected_mobile;
  }

  /** Selects a table. Resolves with false if the customer keeps the cart of another store instead. */
  async choose(choice: TableChoice): Promise<boolean> {
    if (choice.table.connected_mobile) await this.waitForVisitor();
    if (!(await this.storeSwitch.change(choice.store_id, { afterChange: () => this.selectTable(choice) })))
      return false;
    if (this.router.url.includes('homepage')) void this.router.navigateByUrl('/catalog', { replaceUrl: true });
    else this.continueToCatalog();
    return true;
  }

  /** Signs in with the table's account again, for a guest who has signed out of it. */
  async signInAgain() {
    const { selectedDineInTable: table } = this.state.now(state => state.deliveryMethodAddress);
    const store_id = table?.store_id ?? this.state.currentStore()?.store_id;
    const session = this.currentSession();
    this.state.dispatch(new SetLoginState('login_loading'));
    const result = store_id && (await this.withErrorAlert(this.fetch(store_id)));
    if (session !== this.currentSession()) return;
    if (table && result) await this.signIn(store_id, table, result.onlyDineInAuth);
    else this.state.dispatch(new SetLoginState('no_login'));
  }

  /**
   * Waits until the login state is known. Otherwise, a customer whose record is still loading would be signed in with
   * the table's account.
   */
  private async waitForVisitor() {
    const hideSpinner = this.dialogs.showSpinner();
    await this.state.visitorReady();
    hideSpinner();
  }

  private selectTable({ store_id, table, auth_key }: TableChoice) {
    const usesTableAccount = this.usesTableAccount(table);
    const user = this.state.user();
    if (user?.only_dinein && user.mobile !== table.connected_mobile) this.session.signOut({ keepDelivery: true });
    this.deliveryMethod.chooseDineIn({ ...table, store_id });
    if (!user?.fennicQvUser) this.deliveryMethod.change({ dineInOrderStartTimestamp: `${Date.now()}` });
    if (usesTableAccount) void this.signIn(store_id, table, auth_key);
  }

  private async signIn(store_id: string, { table_id, connected_mobile = '' }: DineInTable, auth_key = '') {
    this.state.dispatch(new SetLoginState('login_loading'));
    const credentials = { group: this.group(), store_id, table_id, mobile: connected_mobile, auth_key };
    const session = this.currentSession();
    const result = await this.data.signInAtTable(credentials).catch(() => null);
    // The customer may have signed in, started to sign in to their own account, or left the table during the request.
    if (this.state.now(({ auth }) => auth.qv_token) || session !== this.currentSession()) return;
    const isStillSelected = this.state.now(
      state => state.deliveryMethodAddress.selectedDineInTable?.table_id === table_id,
    );
    if (isStillSelected && result?.success) return this.state.dispatch(new SetQvToken(result.token));
    this.state.dispatch(new SetLoginState('no_login'));
    if (isStillSelected) void (result ? this.dialogs.alertError(result) : this.dialogs.alertUnreachable());
  }

  /** Returns a number that changes when the customer leaves the table's account to sign in to their own. */
  private currentSession() {
    return this.state.now(({ auth }) => auth.session);
  }

  private group() {
    return this.state.group()?.group ?? '';
  }
}
