/** Euros or a distance charge as the server sends them: a number or its decimal text. */
export type Amount = number | string;

/** Milliseconds since the epoch, as a number or as a text of digits. */
export type Time = number | string;
