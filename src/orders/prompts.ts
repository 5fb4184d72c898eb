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
const promptedOrders = new Set<string>();

/** What customers are asked on the page of their orders, one thing at a time. */
@Injectable()
export class OrderPrompts {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly localStorage = inject(LocalStorage);
  private readonly record = inject(CustomerRecord);
  private readonly lists = inject(CustomerLists);
  /** While a question is open, the animation of a finished order waits. */
  readonly isPromptOpen = signal(false);

  /** Asks what there is to ask once an order has been sent. */
  async afterOrder({ order_id, store_id }: Order) {
    await this.dialogs.whenNothingOpen();
    const key = `${order_id} ${store_id}`;
    if (!this.state.user() || promptedOrders.has(key)) return;
    promptedOrders.add(key);
    if (this.localStorage.read('askedForOrdersNotificationPermissions')) {
      const reviews = this.state.now(state => state.reviews.reviewsArray) ?? [];
      if (reviews.some(({ questions }) => praisesApp(questions))) await this.inviteToRateApp(true);
      return;
    }
    this.isPromptOpen.set(true);
    await this.dialogs.open(notificationsPopup, { subjectKey: 'alertOrder' });
    this.isPromptOpen.set(false);
  }

  async review(order: Order) {
    const questions = await this.dialogs.open(orderReviewPopup, { order });
    if (!questions) return;
    void this.lists.loadReviews();
    const hasAskedForNotifications = this.localStorage.read('askedForReviewsNotificationPermissions');
    if (!hasAskedForNotifications) await this.dialogs.open(notificationsPopup, { subjectKey: 'alertReview' });
    if (praisesApp(questions) && (await this.inviteToRateApp())) return;
    if (hasAskedForNotifications)
      void this.dialogs.alert('orders.order-rating-modal.review_sent_successfully', { header: '' });
  }

  /** False when there is no reason to, or no place for it. */
  private async inviteToRateApp(noStoreReviewMode = false): Promise<boolean> {
    const { androidUrl, iOSUrl } = this.state.group() ?? {};
    const platform = nativePlatform();
    const appStoreUrl = platform && { android: androidUrl, ios: iOSUrl }[platform];
    if (!appStoreUrl || !this.state.now(mayRateTheApp)) return false;
    const options = { backdropDismiss: !noStoreReviewMode };
    if ((await this.dialogs.open(appRatingPopup, { noStoreReviewMode }, options)) === 'yes') {
      void askForRating().catch(() => undefined);
      void this.record.save(() => ({ ratingAppDialogShownTimestamp: `${Date.now()}` }), { quiet: true });
    }
    return true;
  }
}
