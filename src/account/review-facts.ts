import type { Review, ReviewQuestion } from '../core/records/review';

/** The average of all stars that were given, with two decimals; nothing without any. */
export function starAverage({ questions }: Pick<Review, 'questions'>): string | undefined {
  const given = questions.map(({ stars }) => Number(stars)).filter(Boolean);
  return given.length ? (given.reduce((sum, stars) => sum + stars) / given.length).toFixed(2) : undefined;
}

/** The colour that says how good an average is. */
export const colourOf = (average: string) =>
  Number(average) <= 2.5 ? 'danger' : Number(average) <= 3.5 ? 'warning' : 'complete';

/** What the customer has answered, in words. */
export function answerTo({ type, answers, answer_id, inputted_text }: ReviewQuestion): string {
  if (type === 'textarea') return inputted_text?.trim() ?? '';
  const chosen = answers?.filter(({ id, selected }) => (type === 'radio' ? id === answer_id : selected));
  return chosen?.map(({ text }) => text).join(', ') ?? '';
}
