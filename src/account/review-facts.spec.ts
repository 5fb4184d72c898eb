import type { ReviewQuestion } from '../core/records/review';
import { answerTo, colourOf, starAverage } from './review-facts';

const stars = (...given: number[]) => ({
  questions: given.map((stars): ReviewQuestion => ({ type: 'stars', text: '', stars })),
});

it.each([
  [[5, 4], '4.50', 'complete'],
  [[4, 3], '3.50', 'warning'],
  [[3, 2], '2.50', 'danger'],
  [[5, 0, 1], '3.00', 'warning'],
  [[5, 4, 4], '4.33', 'complete'],
])(
  'returns the average of a review’s stars and the theme colour in which it is shown: %j, %s, "%s"',
  (given, average, colour) => {
    expect(starAverage(stars(...given))).toBe(average);
    expect(colourOf(average)).toBe(colour);
  },
);

it('returns no average if no stars were given', () => {
  expect(starAverage(stars(0, 0))).toBeUndefined();
});

const answers = [
  { id: 'a', text: 'Warm', selected: true },
  { id: 'b', text: 'Crisp', selected: true },
  { id: 'c', text: 'Late' },
];

it.each<[Partial<ReviewQuestion>, string]>([
  [{ type: 'radio', answers, answer_id: 'c' }, 'Late'],
  [{ type: 'radio', answers }, ''],
  [{ type: 'checkbox', answers }, 'Warm, Crisp'],
  [{ type: 'checkbox' }, ''],
  [{ type: 'textarea', inputted_text: ' Thanks ' }, 'Thanks'],
])('returns the customer’s answer to the question %j as text', (question, answer) => {
  expect(answerTo({ text: '', ...question } as ReviewQuestion)).toBe(answer);
});
