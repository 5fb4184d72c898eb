import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ReviewQuestion } from '../core/records/review';
import { StarsComponent } from '../ui/stars';

let count = 0;

/** One question about an order, with the means to answer it. */
@Component({
  selector: 'app-review-question',
  imports: [StarsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @let one = question();
    <fieldset>
      <legend>{{ one.text }}{{ one.required ? ' *' : '' }}</legend>
      @switch (one.type) {
        @case ('stars') {
          <app-stars open [name]="one.text" [stars]="one.stars ?? 0" (starsChange)="give({ stars: $event })" />
        }
        @case ('textarea') {
          <textarea
            class="writing"
            rows="2"
            [value]="one.inputted_text ?? ''"
            [attr.aria-label]="one.text"
            [placeholder]="'orders.order-rating-modal.write-here' | translate"
            (input)="write($event)"
          ></textarea>
        }
        @default {
          @for (answer of one.answers; track answer.id) {
            <label>
              <input
                [type]="one.type"
                [name]="name"
                [checked]="answer.selected || answer.id === one.answer_id"
                (change)="choose(answer.id)"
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
  readonly question = input.required<ReviewQuestion>();

  readonly answered = output<ReviewQuestion>();

  protected readonly name = `review-${++count}`;

  protected give(answer: Partial<ReviewQuestion>) {
    this.answered.emit({ ...this.question(), ...answer });
  }

  protected choose(id: string) {
    const { type, answers } = this.question();
    if (type === 'radio') return this.give({ answer_id: id });
    const toggled = answers?.map(answer => (answer.id === id ? { ...answer, selected: !answer.selected } : answer));
    this.give({ answers: toggled });
  }

  protected write(event: Event) {
    this.give({ inputted_text: (event.target as HTMLTextAreaElement).value });
  }
}
