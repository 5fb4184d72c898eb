import type { ReviewQuestion } from '../core/records/review';

const keyPrefix = 'orders.order-rating-modal';

const questionTypes: Record<
  ReviewQuestion['type'],
  { isAnswered: (question: ReviewQuestion) => unknown; reminder: string }
> = {
  stars: { isAnswered: ({ stars }) => Number(stars), reminder: `${keyPrefix}.there-is-an-unanswered-star-question` },
  radio: {
    isAnswered: ({ answer_id }) => answer_id,
    reminder: `${keyPrefix}.there-is-an-unanswered-single-choice-question`,
  },
  checkbox: {
    isAnswered: ({ answers }) => answers?.some(({ selected }) => selected),
    reminder: `${keyPrefix}.there-is-an-unanswered-multiple-choice-question`,
  },
  textarea: {
    isAnswered: ({ inputted_text }) => inputted_text?.trim(),
    reminder: `${keyPrefix}.there-is-an-unanswered-question`,
  },
};

/** The first required question that was left open, and what to tell the customer. */
export function openQuestion(questions: ReviewQuestion[]) {
  const index = questions.findIndex(
    question => question.required && !questionTypes[question.type].isAnswered(question),
  );
  return index < 0 ? undefined : { index, reminder: questionTypes[questions[index].type].reminder };
}

/** The question about ordering online, by which groups learn what customers think of their app. */
export const praisesApp = (questions: ReviewQuestion[]): boolean =>
  questions.some(({ text, stars }) => text === 'ΕΜΠΕΙΡΙΑ ONLINE ΠΑΡΑΓΓΕΛΙΑΣ' && Number(stars) === 5);
