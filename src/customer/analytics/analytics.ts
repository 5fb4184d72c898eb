import { Injectable } from '@angular/core';
import { delay, filter, take } from 'rxjs';
import type { CartProduct } from '../../core/records/product';
import type { Amount } from '../../core/records/scalars';
import { settings } from '../../core/settings';
import { selectPlatform } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { uuid } from '../../core/uuid';
import type { SoldLine, Tracker } from '../../platform/tracker';
import { loadTrackers } from './trackers';
import { UsageDetails, usageFields } from './usage-fields';

/** Actions that are reported even before a store is selected. */
const actionsWithoutStore = ['update_modal_loaded', 'preorder_modal_loaded', 'set_preorder_date_time'];

/** Reports actions of customers and the app to the usage statistics and to the group's trackers. */
@Injectable({ providedIn: 'root' })
export class AnalyticsService {
  private readonly state = injectState();
  private trackers?: Promise<Tracker[]>;
  /** Actions reported before the group's configuration was loaded. */
  private queuedReports: Parameters<AnalyticsService['report']>[] = [];

  constructor() {
    this.state
      .watch(state => state.groupApp.groupApp)
      .pipe(filter(Boolean), take(1), delay(4000))
      .subscribe(() => this.sendQueued());
  }

  /** Sends an action, or queues it until the group's configuration is loaded. Errors are ignored. */
  report(action_id: string, details: UsageDetails = {}) {
    if (!settings().usageMessagesUrl) return;
    if (!this.state.now(state => state.groupApp.groupApp)) this.queuedReports.push([action_id, details]);
    // The action is sent with a delay, because the state doesn't contain the selected preorder date yet.
    else if (action_id === 'set_preorder_date_time') setTimeout(() => this.send(action_id, details), 500);
    else this.send(action_id, details);
  }

  pageView(page: string) {
    void this.callTrackers(tracker => tracker.pageView(page));
  }

  addToCart(line: SoldLine) {
    void this.callTrackers(tracker => tracker.addToCart(line));
  }

  startCheckout(lines: CartProduct[], total: Amount) {
    void this.callTrackers(tracker => tracker.startCheckout(lines, Number(total)));
  }

  purchase(order_id: string, lines: CartProduct[], total: Amount) {
    void this.callTrackers(tracker => tracker.purchase(order_id, lines, Number(total)));
  }

  /** Runs `call` for each tracker of the group. The first call loads the trackers. */
  private async callTrackers(call: (tracker: Tracker) => void) {
    const group = this.state.now(state => state.groupApp.groupApp);
    if (!group) return;
    this.trackers ??= loadTrackers(group);
    (await this.trackers).forEach(call);
  }

  /** Sends the queued actions 500 ms apart, so that they don't delay the start of the app. */
  private sendQueued() {
    this.queuedReports.forEach((reportArguments, i) =>
      setTimeout(() => this.report(...reportArguments), 500 * (i + 1)),
    );
    this.queuedReports = [];
  }

  private send(action_id: string, details: UsageDetails) {
    const state = this.state.now(state => state);
    const { session_id, device_id } = state.platformInfo;
    const store_id = state.currentStore.currentStoreId;
    const fields = usageFields(action_id, details, state);
    if (!fields || !session_id || !(store_id || actionsWithoutStore.includes(action_id))) return;
    const message = {
      footprint_id: uuid(),
      group: state.groupApp.groupApp?.group,
      store_id,
      session_id,
      device_id,
      action_id,
      platform: selectPlatform(state),
      ...fields,
    };
    const url = settings().usageMessagesUrl;
    // The request isn't signed, because an app can't keep credentials secret.
    const body = new URLSearchParams({
      Action: 'SendMessage',
      Version: '2012-11-05',
      QueueUrl: url,
      DelaySeconds: '0',
      MessageBody: JSON.stringify(message),
    });
    fetch(url, { method: 'POST', mode: 'no-cors', credentials: 'omit', body }).catch(() => undefined);
  }
}
