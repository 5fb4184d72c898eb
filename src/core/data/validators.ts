import { isPlainObject, isString } from 'es-toolkit';

/** Stands for a value that the code which reads it can't handle. */
const odd = Symbol('odd');

/** Checks a value from outside: gives it as it may be used, undefined where it counts as left out, or `odd`. */
type Fit = (value: unknown, whole: Record<string, unknown>) => unknown;
/** How the fields of a record have to be; what no code relies on is not checked. */
export type Shape<T = Record<string, unknown>> = Partial<Record<keyof T, Fit>>;

export const when =
  (holds: (value: unknown, whole: Record<string, unknown>) => boolean): Fit =>
  (value, whole) =>
    holds(value, whole) ? value : odd;

export const text = when(isString);
/** A number, or one written as text. */
export const amount = when(
  value => (typeof value === 'number' || (isString(value) && !!value.trim())) && Number.isFinite(Number(value)),
);
/** A record that has these fields. */
export const record = (...fields: string[]) =>
  when(value => isPlainObject(value) && fields.every(field => value[field] != null));
export const list = when(Array.isArray);
export const listOf =
  (fit: Fit): Fit =>
  (value, whole) => {
    const items = Array.isArray(value) ? value.map(item => fit(item, whole)) : [odd];
    return items.includes(odd) ? odd : items;
  };
export const shaped =
  <T>(shape: Shape<T>): Fit =>
  value => {
    if (!isPlainObject(value)) return odd;
    const { fitting, misfits } = fit(value, shape);
    return misfits.length ? odd : fitting;
  };

/** For a field that may be missing: one of the wrong shape counts as left out. */
export const optional =
  (fit: Fit): Fit =>
  (value, whole) => {
    const fitting = fit(value, whole);
    return fitting === odd ? undefined : fitting;
  };
/** For a field that may be missing, but changes what the rest means: one of the wrong shape spoils the record. */
export const ifGiven =
  (fit: Fit): Fit =>
  (value, whole) =>
    value == null ? undefined : fit(value, whole);

/** The record without what counts as left out, and the names of the fields that spoil it. */
export function fit<T extends object>(value: T, shape: Shape<T>) {
  const fitting = { ...value } as Record<string, unknown>;
  const misfits: string[] = [];
  for (const [field, fit] of Object.entries<Fit | undefined>(shape)) {
    const one = fit?.(fitting[field], fitting);
    if (one === odd) misfits.push(field);
    else if (one === undefined) delete fitting[field];
    else fitting[field] = one;
  }
  return { fitting: fitting as T, misfits };
}

/** A day's place in the list is its weekday, so an empty day keeps its place. */
const isWeek = (field: string) => /schedule$/i.test(field);

/** The code that reads these fields expects a list or nothing, never null. */
const missing = new Set([
  ...['options', 'choices', 'bundle_options', 'coupons', 'optionsExceptions', 'dependentOptions'],
  ...['dependenciesWhenNotPreselected', 'title', 'quantity'],
]);

/**
 * Removes the nulls from the lists of a value from outside, and those that stand for a list. It changes the value in
 * place: no other code holds it yet.
 */
export function withoutGaps(value: unknown, field = ''): unknown {
  if (Array.isArray(value))
    return (isWeek(field) ? value : value.filter(one => one !== null)).map(one => withoutGaps(one));
  if (isPlainObject(value))
    for (const field in value) {
      if (value[field] === null && missing.has(field)) delete value[field];
      else value[field] = withoutGaps(value[field], field);
    }
  return value;
}
