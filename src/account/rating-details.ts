import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Review } from '../core/records/review';
import { PopupShellComponent } from '../ui/popup-shell';
import { StarsComponent } from '../ui/stars';
import { answerTo } from './review-facts';

/** The customer's answers in a review, and the store's reply. */
@Component({
  selector: 'app-rating-details',
  imports: [DatePipe, PopupShellComponent, StarsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @let review = currentReview();
    <app-popup-shell
      [title]="review.order_id ? ('orders.order-rating-modal.rate-order' | translate) + ' #' + review.order_id : ''"
    >
      @if (review.storeAnswer) {
        <section>
          <h3>{{ 'ratings.modals.rating-details.stores-answer' | translate }}</h3>
          <p class="written">{{ review.storeAnswer }}</p>
          @if (review.timestamp) {
            <small>
              {{ 'ratings.modals.rating-details.rated-at' | translate }}
              {{ +review.timestamp | date: 'd/M/yyyy, HH:mm' }}
            </small>
          }
        </section>
      }
      <dl>
        @for (question of questions(); track $index) {
          <div>
            <dt>{{ question.text }}</dt>
            <dd class="written">
              @if (question.type === 'stars') {
                <app-stars [stars]="question.stars ?? 0" />
              } @else {
                {{ question.answer }}
              }
            </dd>
          </div>
        }
      </dl>
    </app-popup-shell>
  `,
  styles: `
    section {
      display: grid;
      gap: var(--space-2);
      margin-bottom: var(--space-2);
      padding: var(--space-4);
      border-radius: var(--corner);
      background: var(--accent-soft);
    }

    h3 {
      font-size: var(--type-s);
    }

    small {
      font-size: var(--type-xs);
    }

    .written {
      white-space: pre-line;
    }

    dl {
      margin: 0;
    }

    div {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-1) var(--space-4);
      align-items: center;
      justify-content: space-between;
      padding: var(--space-3) 0;
      border-top: 1px solid var(--line);

      &:first-child {
        border-top: 0;
      }
    }

    dt {
      font-weight: 600;
    }

    dd {
      margin: 0;
    }
  `,
})
export class RatingDetailsComponent {
  readonly currentReview = input.required<Review>();

  /** Questions with their answers. Optional questions without an answer are left out, except those with stars. */
  protected readonly questions = computed(() =>
    this.currentReview()
      .questions.map(question => ({ ...question, answer: answerTo(question) }))
      .filter(({ type, required, answer }) => type === 'stars' || required || answer),
  );
}
