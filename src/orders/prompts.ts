import { Injectable, inject, signal } from '@angular/core';
import { LocalStorage } from '../core/data/local-storage';
import type { Order } from '../core/records/order';
import { injectState } from '../core/store/state';
import { mayRateTheApp } from '../customer/lists/customer-data';
import { CustomerLists } from '../customer/lists/customer-lists';
import { CustomerRecord } from '../customer/record/customer-record';
import { askForRating } from '../platform/app-review';
import { nativePlatform } from '../platform/native-platform';
import { injectDialogs } from '../ui/dialogs';
import { appRatingPopup, notificationsPopup, orderReviewPopup } from './popups';
import { praisesApp } from './review-answers';

/** Orders that were asked about: customers come back to look at them. */
const askedAbout = new Set<string>();

/** What customers are asked on the page of their orders, one thing at a time. */
@Injectable()
export class OrderPrompts {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly device = inject(LocalStorage);
  private readonly record = inject(CustomerRecord);
  private readonly lists = inject(CustomerLists);
  /** While a question is open, the animation of a finished order waits. */
  readonly asking = signal(false);

  /** Asks what there is to ask once an order has been sent. */
  async afterOrder({ order_id, store_id }: Order) {
    await this.dialogs.whenNothingOpen();
    const order = `${order_id} ${store_id}`;
    if (!this.state.user() || askedAbout.has(order)) return;
    askedAbout.add(order);
    if (this.device.read('askedForOrdersNotificationPermissions')) {
      const reviews = this.state.now(state => state.reviews.reviewsArray) ?? [];
      if (reviews.some(({ questions }) => praisesApp(questions))) await this.inviteToRateApp(true);
      return;
    }
    this.asking.set(true);
    await this.dialogs.open(notificationsPopup, { about: 'alertOrder' });
    this.asking.set(false);
  }

  async review(order: Order) {
    const questions = await this.dialogs.open(orderReviewPopup, { order });
    if (!questions) return;
    void this.lists.loadReviews();
    const asked = this.device.read('askedForReviewsNotificationPermissions');
    if (!asked) await this.dialogs.open(notificationsPopup, { about: 'alertReview' });
    if (praisesApp(questions) && (await this.inviteToRateApp())) return;
    if (asked) void this.dialogs.alert('orders.order-rating-modal.review_sent_successfully', { header: '' });
  }

  /** False when there is no reason to, or no place for it. */
  private async inviteToRateApp(noStoreReviewMode = false): Promise<boolean> {
    const { androidUrl, iOSUrl } = this.state.group() ?? {};
    const system = nativePlatform();
    const listed = system && { android: androidUrl, ios: iOSUrl }[system];
    if (!listed || !this.state.now(mayRateTheApp)) return false;
    const look = { backdropDismiss: !noStoreReviewMode };
    if ((await this.dialogs.open(appRatingPopup, { noStoreReviewMode }, look)) === 'yes') {
      void askForRating().catch(() => undefined);
      void this.record.save(() => ({ ratingAppDialogShownTimestamp: `${Date.now()}` }), { quiet: true });
    }
    return true;
  }
}
