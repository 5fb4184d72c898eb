import type { SentReviewRequest } from '../src/core/data/requests';
import type { Order } from '../src/core/records/order';
import type { Review } from '../src/core/records/review';
import { hasEnded } from '../src/orders/order-facts';
import { findUnansweredQuestion } from '../src/orders/review-answers';
import type { SignedInCall } from './call';
import { changeOrder, findOrder, ordersOf } from './orders';
import { findStore } from './store-online';

export const customerReviews = ({ customer, state }: SignedInCall) => ({
  success: true,
  data: state.reviews.get(customer.mobile) ?? [],
});

/** Returns the review that the sample customer has after `npm start`, with a reply from the store. */
export const sampleReview = ({ order_id, store_id, updated_timestamp = 0 }: Order): Review => ({
  order_id,
  timestamp: updated_timestamp,
  questions: (findStore(store_id)?.reviewQuestionsArray ?? []).map(question => ({
    ...question,
    ...(question.type === 'stars' && { stars: 4 }),
    ...(question.type === 'radio' && { answer_id: question.answers?.[0].id }),
  })),
  storeAnswer: 'Ευχαριστούμε! Την επόμενη φορά κερνάμε εμείς το αναψυκτικό.',
});

/** Saves a review. Each order can be reviewed once, after it has ended. All required questions need an answer. */
export function sendReview({ body, customer, state, now, sendEvent }: SignedInCall<SentReviewRequest>) {
  const order = findOrder(ordersOf(state, customer), body);
  if (!order) return { success: false, comment_id: 'order_not_exists' };
  // This error code begins with a Greek omicron instead of an "o", as on some real servers.
  if (order.rated) return { success: false, comment_id: 'οrder_has_review' };

  const { reviewSystemActivated, reviewQuestionsArray = [] } = findStore(order.store_id) ?? {};
  // Takes the questions from the store and only the answers from the request.
  const questions = reviewQuestionsArray.map((question, i) => {
    const { text, stars, answer_id, answers, inputted_text } = body.questions[i] ?? {};
    if (text !== question.text) return question;
    const selectedIds = answers?.filter(answer => answer.selected).map(({ id }) => id) ?? [];
    return {
      ...question,
      stars,
      answer_id,
      inputted_text,
      answers: question.answers?.map(answer => ({ ...answer, selected: selectedIds.includes(answer.id) })),
    };
  });
  if (!reviewSystemActivated || !hasEnded(order) || findUnansweredQuestion(questions))
    return { success: false, comment_id: 'invalid_params' };

  const review: Review = { timestamp: now, order_id: order.order_id, questions };
  state.reviews.set(customer.mobile, [review, ...(state.reviews.get(customer.mobile) ?? [])]);
  changeOrder({ state, now, sendEvent }, order, { rated: true });
  return { success: true };
}
