import { ChangeDetectionStrategy, Component, ElementRef, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { isEqual } from 'es-toolkit';
import { DataStorageService, responseOrNull } from '../core/data/data-storage';
import type { Order } from '../core/records/order';
import type { ReviewQuestion } from '../core/records/review';
import { AddUpdateOrdersFromSocket } from '../core/store/orders';
import { selectMobileBrowserSystem, selectOrder, selectPlatform } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { injectDialogs, injectPopup } from '../ui/dialogs';
import { injectDraft } from '../ui/draft';
import { PopupShellComponent } from '../ui/popup-shell';
import { Spinner } from '../ui/spinner';
import { findUnansweredQuestion } from './review-answers';
import { ReviewQuestionComponent } from './review-question';

const keyPrefix = 'orders.order-rating-modal';

/** Popup with the review questions of the order's store. Resolves with the answers once they are sent. */
@Component({
  selector: 'app-order-rating-modal',
  imports: [IonButton, PopupShellComponent, ReviewQuestionComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="keyPrefix + '.rate-order'">
      <p>#{{ order().order_id }}</p>
      @for (question of questions(); track $index) {
        <app-review-question [question]="question" (questionChange)="saveAnswer($index, $event)" />
      }
      <ion-button slot="footer" [disabled]="popup.locked()" (click)="send()">
        @if (popup.locked()) {
          <ion-spinner />
        } @else {
          {{ keyPrefix + '.save' | translate }}
        }
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    p {
      color: var(--text-soft);
    }
  `,
})
export class OrderRatingModalComponent {
  readonly popup = injectPopup<ReviewQuestion[]>();
  readonly order = input.required<Order>();

  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly data = inject(DataStorageService);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly stores = this.state.select(state => state.stores.stores ?? []);
  private readonly store = computed(
    () => this.stores().find(({ store_id }) => store_id === this.order().store_id) ?? this.state.currentStore(),
  );
  private readonly storeQuestions = computed(() => this.store()?.reviewQuestionsArray ?? [], { equal: isEqual });
  private readonly draft = injectDraft<ReviewQuestion[]>(
    () => `review ${this.order().store_id} ${this.order().order_id}`,
  );
  /** Questions with the customer's answers so far. */
  protected readonly questions = computed(() => this.draft.value() ?? this.storeQuestions());
  protected readonly keyPrefix = keyPrefix;

  protected saveAnswer(index: number, answeredQuestion: ReviewQuestion) {
    this.draft.write(this.questions().with(index, answeredQuestion));
  }

  protected async send() {
    const questions = this.questions();
    if (!questions.length) return void this.dialogs.alert(`${keyPrefix}.there-are-no-questions-of-review`);
    const unansweredQuestion = findUnansweredQuestion(questions);
    if (unansweredQuestion) {
      await this.dialogs.alert(unansweredQuestion.reminder);
      const question = this.host.querySelectorAll('app-review-question')[unansweredQuestion.index];
      question?.scrollIntoView({ block: 'center' });
      return question?.querySelector<HTMLElement>('input, textarea')?.focus({ preventScroll: true });
    }
    const { order_id, store_id } = this.order();
    const platform = this.state.now(state => selectMobileBrowserSystem(state) ?? selectPlatform(state));
    // Keeps the popup open, so that the customer sees whether the review was saved.
    this.popup.lock(true);
    const response = await responseOrNull(this.data.sendReview({ order_id, store_id, platform, questions }));
    this.popup.lock(false);
    if (response === undefined) return;
    if (!response?.success)
      void (response ? this.dialogs.alertError(response, keyPrefix) : this.dialogs.alertUnreachable());
    // `order_has_review` means that an earlier request succeeded, but its response was lost. The code may begin with
    // a Greek letter that looks like "o", so only the rest is compared.
    if (!response?.success && !response?.comment_id?.endsWith('rder_has_review')) return;
    this.draft.drop();
    // The order may have changed while the popup was open. The state ignores changes to an outdated version.
    const currentOrder = this.state.now(selectOrder(this.order())) ?? this.order();
    this.state.dispatch(new AddUpdateOrdersFromSocket({ ...currentOrder, rated: true }));
    this.popup.close(response.success ? questions : undefined);
  }
}
