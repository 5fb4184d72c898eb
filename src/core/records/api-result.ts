/** What every operation of the server answers at least; each operation adds its own fields. */
export interface ApiResult {
  success?: boolean;
  /** Key of a text that tells the customer why it was refused, or what was done. */
  comment_id?: string | null;
  /** The same as a ready text. */
  comments?: string | null;
}
