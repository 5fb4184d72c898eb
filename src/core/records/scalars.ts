/** Price from a server: a number or a text such as "4.50". Read it with `priceValue()`. */
export type Amount = number | string;

/** Milliseconds since the epoch, as a number or as a text of digits. */
export type Timestamp = number | string;

/** Number from a server, except prices (`Amount`) and times (`Timestamp`). Some servers send numbers as text. */
export type Numeric = number | string;
