import type { Review, ReviewQuestion } from '../core/records/review';

/** Returns the average of the given stars with two decimals; `undefined` if no stars were given. */
export function starAverage({ questions }: Pick<Review, 'questions'>): string | undefined {
  const givenStars = questions.map(({ stars }) => Number(stars)).filter(Boolean);
  return givenStars.length
    ? (givenStars.reduce((sum, stars) => sum + stars) / givenStars.length).toFixed(2)
    : undefined;
}

/** Returns the name of the theme colour for an average rating. */
export const colourOf = (average: string) =>
  Number(average) <= 2.5 ? 'danger' : Number(average) <= 3.5 ? 'warning' : 'complete';

/** Returns the customer's answer as text; empty if there is none. */
export function answerTo({ type, answers, answer_id, inputted_text }: ReviewQuestion): string {
  if (type === 'textarea') return inputted_text?.trim() ?? '';
  const chosenAnswers = answers?.filter(({ id, selected }) => (type === 'radio' ? id === answer_id : selected));
  return chosenAnswers?.map(({ text }) => text).join(', ') ?? '';
}
