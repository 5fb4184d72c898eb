import { Injectable, inject } from '@angular/core';
import { filter } from 'rxjs';
import type { AppState } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { AnalyticsService } from '../analytics/analytics';
import { Channel } from '../channel/channel';

const minute = 60_000;

/** Requests a new token when the customer's channel opens, and when a page sets `triggerRenewTokenTimestamp`. */
@Injectable({ providedIn: 'root' })
export class TokenRenewal {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly analytics = inject(AnalyticsService);
  private readonly channel = inject(Channel);
  /** Value of `triggerRenewTokenTimestamp` that was handled last. */
  private lastTrigger?: string;
  /** Time of the last renewal, in milliseconds. */
  private renewedAt = 0;

  startListening() {
    this.channel.opened.pipe(filter(kind => kind === 'customer')).subscribe(() => this.renew());
    this.state.watch(state => state.auth, { audit: 200 }).subscribe(auth => this.handleTrigger(auth));
  }

  /**
   * Renews the token for a page that needs a new one, once the customer is signed in. Refuses a second renewal within a
   * minute.
   */
  private handleTrigger({ triggerRenewTokenTimestamp: trigger, qv_token, user, loginState }: AppState['auth']) {
    const isReady = trigger && qv_token && user && loginState === 'login_completed';
    if (!isReady || trigger === this.lastTrigger) return;
    this.lastTrigger = trigger;
    if (Date.now() - this.renewedAt < minute) return void this.dialogs.alert('errorMessages.please-wait-one-minute');
    this.renewedAt = Date.now();
    this.renew();
  }

  private renew() {
    this.analytics.report('trigger_renew_token');
    const token = this.state.now(state => state.auth.qv_token) ?? '';
    void this.channel.send({ type: 'renew_token', languageCode: this.state.language(), token }, 'customer');
  }
}
