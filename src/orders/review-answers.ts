import type { ReviewQuestion } from '../core/records/review';

const keyPrefix = 'orders.order-rating-modal';

const kinds: Record<ReviewQuestion['type'], { answered: (question: ReviewQuestion) => unknown; reminder: string }> = {
  stars: { answered: ({ stars }) => Number(stars), reminder: `${keyPrefix}.there-is-an-unanswered-star-question` },
  radio: {
    answered: ({ answer_id }) => answer_id,
    reminder: `${keyPrefix}.there-is-an-unanswered-single-choice-question`,
  },
  checkbox: {
    answered: ({ answers }) => answers?.some(({ selected }) => selected),
    reminder: `${keyPrefix}.there-is-an-unanswered-multiple-choice-question`,
  },
  textarea: {
    answered: ({ inputted_text }) => inputted_text?.trim(),
    reminder: `${keyPrefix}.there-is-an-unanswered-question`,
  },
};

/** The first required question that was left open, and what to tell the customer. */
export function openQuestion(questions: ReviewQuestion[]) {
  const index = questions.findIndex(question => question.required && !kinds[question.type].answered(question));
  return index < 0 ? undefined : { index, reminder: kinds[questions[index].type].reminder };
}

/** The question about ordering online, by which groups learn what customers think of their app. */
export const praisesApp = (questions: ReviewQuestion[]): boolean =>
  questions.some(({ text, stars }) => text === 'ΕΜΠΕΙΡΙΑ ONLINE ΠΑΡΑΓΓΕΛΙΑΣ' && Number(stars) === 5);
