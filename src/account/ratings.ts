import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { ClearOneSignalMessage } from '../core/store/app';
import { injectState } from '../core/store/state';
import { CustomerLists } from '../customer/lists/customer-lists';
import { injectCustomerListLoader } from '../customer/lists/list-loader';
import { ListStatusComponent } from '../customer/lists/list-status';
import { injectCustomersOnly } from '../frame/customers-only';
import { PageComponent } from '../frame/page';
import { injectDialogs } from '../ui/dialogs';
import { EmptyComponent } from '../ui/empty';
import { ratingDetailsPopup } from './popups';
import { RatingsItemComponent } from './ratings-item';

/** The customer's reviews. */
@Component({
  selector: 'app-ratings',
  imports: [EmptyComponent, ListStatusComponent, PageComponent, RatingsItemComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page title="pages.ratings" screen="ratings">
      @if (reviews(); as reviews) {
        @for (review of reviews; track review.timestamp) {
          <app-ratings-item [currentReview]="review" />
        } @empty {
          <app-empty
            text="ratings.there-are-no-reviews"
            animation="no-reviews-animation"
            [width]="130"
            button="ratings.my-orders"
            (pressed)="showOrders()"
          />
        }
      } @else {
        <app-list-status [list]="list" />
      }
    </app-page>
  `,
  styles: `
    app-page {
      --page-width: var(--ratingsPageMaxWidth);
    }

    app-ratings-item {
      margin-bottom: var(--space-3);
    }
  `,
})
export class RatingsPage {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly customerLists = inject(CustomerLists);

  protected readonly reviews = this.state.select(({ reviews }) => reviews.reviewsArray);
  protected readonly list = injectCustomerListLoader(() => this.customerLists.loadReviews(), this.reviews);

  constructor() {
    injectCustomersOnly('ratings.you-must-be-logged-in-to-see-your-ratings');
    const { state } = this;
    // Also handles a push message that was tapped before this page opened, since the tap may have started the app.
    state
      .watch(({ auth, oneSignalMessages }) => (auth.user ? oneSignalMessages.oneSignalMessage?.additionalData : null))
      .subscribe(message => {
        if (message?.reason === 'reviewAnswer') void this.showAnswer(message.order_id);
        // Reloads the reviews, because the customer may have reviewed the order on another device.
        else if (message?.reason === 'orderStatusUpdate') void this.list.load();
      });
  }

  protected showOrders() {
    void this.router.navigateByUrl('/orders', { replaceUrl: true });
  }

  /** Opens a review to show the store's reply. Reloads the reviews first, since the loaded ones lack the reply. */
  private async showAnswer(order_id?: string) {
    this.state.dispatch(new ClearOneSignalMessage());
    await this.list.load();
    const review = this.reviews()?.find(review => review.order_id === order_id);
    if (!review) return;
    this.dialogs.close(ratingDetailsPopup.id);
    void this.dialogs.open(ratingDetailsPopup, { currentReview: review });
  }
}
