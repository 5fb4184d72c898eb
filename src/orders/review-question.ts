import { ChangeDetectionStrategy, Component, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ReviewQuestion } from '../core/records/review';
import { StarsComponent } from '../ui/stars';

let componentCount = 0;

/** Question of a review, with the control to answer it. */
@Component({
  selector: 'app-review-question',
  imports: [StarsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @let question = this.question();
    <fieldset>
      <legend>{{ question.text }}{{ question.required ? ' *' : '' }}</legend>
      @switch (question.type) {
        @case ('stars') {
          <app-stars
            editable
            [name]="question.text"
            [stars]="question.stars ?? 0"
            (starsChange)="setAnswer({ stars: $event })"
          />
        }
        @case ('textarea') {
          <textarea
            class="writing"
            rows="2"
            [value]="question.inputted_text ?? ''"
            [attr.aria-label]="question.text"
            [placeholder]="'orders.order-rating-modal.write-here' | translate"
            (input)="setText($event)"
          ></textarea>
        }
        @default {
          @for (answer of question.answers; track answer.id) {
            <label>
              <input
                [type]="question.type"
                [name]="inputName"
                [checked]="answer.selected || answer.id === question.answer_id"
                (change)="selectChoice(answer.id)"
              />
              {{ answer.text }}
            </label>
          }
        }
      }
    </fieldset>
  `,
  styles: `
    fieldset {
      min-width: 0;
      margin: var(--space-4) 0 0;
      padding: 0;
      border: 0;
    }

    legend {
      padding: 0;
      font-weight: 600;
    }

    label {
      display: flex;
      gap: var(--space-3);
      align-items: center;
      min-height: 44px;
      cursor: pointer;
    }

    textarea {
      margin-top: var(--space-2);
    }

    app-stars {
      margin-inline-start: -6px;
    }
  `,
})
export class ReviewQuestionComponent {
  /** Question with all answers so far, even those that the page doesn't show yet. */
  readonly question = model.required<ReviewQuestion>();

  protected readonly inputName = `review-${++componentCount}`;

  protected setAnswer(answer: Partial<ReviewQuestion>) {
    this.question.update(question => ({ ...question, ...answer }));
  }

  protected selectChoice(id: string) {
    const { type, answers } = this.question();
    if (type === 'radio') return this.setAnswer({ answer_id: id });
    const updatedAnswers = answers?.map(answer =>
      answer.id === id ? { ...answer, selected: !answer.selected } : answer,
    );
    this.setAnswer({ answers: updatedAnswers });
  }

  protected setText(event: Event) {
    this.setAnswer({ inputted_text: (event.target as HTMLTextAreaElement).value });
  }
}
