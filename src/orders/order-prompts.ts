import { Injectable, inject, signal } from '@angular/core';
import { LocalStorage } from '../core/data/local-storage';
import type { Order } from '../core/records/order';
import { injectState } from '../core/store/state';
import { selectAppRatingCustomer } from '../customer/lists/customer-data';
import { CustomerLists } from '../customer/lists/customer-lists';
import { CustomerRecord } from '../customer/record/customer-record';
import { askForRating } from '../platform/app-review';
import { nativePlatform } from '../platform/native-platform';
import { injectDialogs } from '../ui/dialogs';
import { appRatingPopup, notificationsPopup, orderReviewPopup } from './popups';
import { praisesApp } from './review-answers';

/** Orders whose prompt was shown, so that it doesn't appear again when the customer returns to the page. */
const promptedOrders = new Set<string>();

/** Popups on the orders page: notification settings, reviews, and the rating of the app. */
@Injectable()
export class OrderPrompts {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly localStorage = inject(LocalStorage);
  private readonly customerRecord = inject(CustomerRecord);
  private readonly customerLists = inject(CustomerLists);
  /** True while the popup with notification settings is open. The animation of a completed order starts afterwards. */
  readonly isPromptOpen = signal(false);

  /** After a new order: asks for notification settings, or invites customers who praised the app to rate it. */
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
    void this.customerLists.loadReviews();
    const hasAskedForNotifications = this.localStorage.read('askedForReviewsNotificationPermissions');
    if (!hasAskedForNotifications) await this.dialogs.open(notificationsPopup, { subjectKey: 'alertReview' });
    if (praisesApp(questions) && (await this.inviteToRateApp())) return;
    if (hasAskedForNotifications)
      void this.dialogs.alert('orders.order-rating-modal.review_sent_successfully', { header: '' });
  }

  /**
   * Invites the customer to rate the app. Resolves with false if there is no app to rate, or if the customer was asked
   * less than a year ago.
   */
  private async inviteToRateApp(isAfterOrder = false): Promise<boolean> {
    const { androidUrl, iOSUrl } = this.state.group() ?? {};
    const platform = nativePlatform();
    const appStoreUrl = platform && { android: androidUrl, ios: iOSUrl }[platform];
    if (!appStoreUrl || !this.state.now(selectAppRatingCustomer)) return false;
    const options = { backdropDismiss: !isAfterOrder };
    if ((await this.dialogs.open(appRatingPopup, { isAfterOrder }, options)) === 'yes') {
      void askForRating().catch(() => undefined);
      void this.customerRecord.save(() => ({ ratingAppDialogShownTimestamp: `${Date.now()}` }), { quiet: true });
    }
    return true;
  }
}
