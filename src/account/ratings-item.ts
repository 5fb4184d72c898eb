import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslatePipe } from '@ngx-translate/core';
import type { Review } from '../core/records/review';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { StarsComponent } from '../ui/stars';
import { ratingDetailsPopup } from './popups';
import { colourOf, starAverage } from './review-facts';

/** Button with date, stars and order number of a review; opens its details. */
@Component({
  selector: 'app-ratings-item',
  imports: [DatePipe, IconComponent, IonBadge, StarsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @let review = currentReview();
    <button
      type="button"
      [title]="'ratings.ratings-item.details' | translate"
      [style.--band]="colour() && 'var(--ion-color-' + colour() + ')'"
      (click)="openDetails()"
    >
      <span>
        @if (review.order_id && review.timestamp) {
          <b>#{{ review.order_id }} {{ +review.timestamp | date: 'dd/MM/yyyy HH:mm' }}</b>
        }
        @if (average(); as average) {
          <app-stars [stars]="+average" />
        }
        @if (review.storeAnswer) {
          <ion-badge color="complete">
            {{ 'ratings.ratings-item.store-has-answered-your-review' | translate }}
          </ion-badge>
        }
      </span>
      <app-icon src="assets/icons/chevron-right.svg" />
    </button>
  `,
  styles: `
    :host {
      display: block;
    }

    button {
      display: flex;
      gap: var(--space-3);
      align-items: center;
      width: 100%;
      min-height: 85px;
      padding: var(--space-3) var(--space-4);
      border: 0;
      border-left: 3px solid var(--band, transparent);
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);
      text-align: start;
      cursor: pointer;
    }

    span {
      display: flex;
      flex: 1;
      flex-wrap: wrap;
      gap: var(--space-2) var(--space-3);
      align-items: center;
    }

    b {
      width: 100%;
      font-variant-numeric: tabular-nums;
    }

    app-stars {
      color: var(--band);
      font-size: 18px;
    }

    app-icon {
      color: var(--text-soft);
      font-size: 20px;
    }
  `,
})
export class RatingsItemComponent {
  readonly currentReview = input.required<Review>();

  private readonly dialogs = injectDialogs();
  protected readonly average = computed(() => starAverage(this.currentReview()));
  protected readonly colour = computed(() => this.average() && colourOf(this.average()!));

  protected openDetails() {
    void this.dialogs.open(ratingDetailsPopup, { currentReview: this.currentReview() });
  }
}
