/** Fields in the response of every operation. */
export interface ApiResult {
  success?: boolean;
  /** Translation key of a message for the customer, such as the reason for a refusal. */
  comment_id?: string | null;
  /** Message for the customer as plain text. */
  comments?: string | null;
}
