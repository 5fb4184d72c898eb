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

/** Returns the index of the first required question without an answer, and the message for the customer. */
export function findUnansweredQuestion(questions: ReviewQuestion[]) {
  const index = questions.findIndex(
    question => question.required && !questionTypes[question.type].isAnswered(question),
  );
  return index < 0 ? undefined : { index, reminder: questionTypes[questions[index].type].reminder };
}

/** Returns true if the customer gave 5 stars for the experience with ordering online. */
export const praisesApp = (questions: ReviewQuestion[]): boolean =>
  questions.some(({ text, stars }) => text === 'ΕΜΠΕΙΡΙΑ ONLINE ΠΑΡΑΓΓΕΛΙΑΣ' && Number(stars) === 5);
