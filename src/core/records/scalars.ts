/** Euros or a distance charge as the server sends them: a number or its decimal text. */
export type Amount = number | string;

/** Milliseconds since the epoch, as a number or as a text of digits. */
export type Timestamp = number | string;

/** A count, a size or a position on the map, as a number or its decimal text. */
export type Numeric = number | string;
