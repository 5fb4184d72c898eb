import type { ReviewQuestion } from '../core/records/review';
import { findUnansweredQuestion } from './review-answers';

const answers = [{ id: 'a', text: 'A' }];
const answeredQuestions: [ReviewQuestion, Partial<ReviewQuestion>][] = [
  [{ type: 'stars', text: '', stars: 0 }, { stars: 1 }],
  [{ type: 'radio', text: '', answers }, { answer_id: 'a' }],
  [{ type: 'checkbox', text: '', answers }, { answers: [{ ...answers[0], selected: true }] }],
  [{ type: 'textarea', text: '', inputted_text: ' ' }, { inputted_text: 'Fine' }],
];

it.each(answeredQuestions)(
  'finds the first required question that the customer has not answered: %o',
  (question, answer) => {
    const required = { ...question, required: true };
    const optional = answeredQuestions.map(([other]) => other);
    expect(findUnansweredQuestion(optional)).toBeUndefined();
    expect(findUnansweredQuestion([...optional, required, { ...required }])?.index).toBe(4);
    expect(findUnansweredQuestion([{ ...required, ...answer }])).toBeUndefined();
  },
);
