import { isPlainObject, isString } from 'es-toolkit';

/** What a value is that its readers can't bear. */
const odd = Symbol('odd');

/** Gives a value from outside as its readers may have it: undefined where it counts as left out, or `odd`. */
type Fit = (value: unknown, whole: Record<string, unknown>) => unknown;
/** How the fields of a record have to be, no more than their readers rely on. */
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

/** What nobody needs may be missing, and so it may be odd as well: then it counts as left out. */
export const optional =
  (fit: Fit): Fit =>
  (value, whole) => {
    const fitting = fit(value, whole);
    return fitting === odd ? undefined : fitting;
  };
/** May be missing, but what is there has to be understood: without it, the rest would mean something else. */
export const ifGiven =
  (fit: Fit): Fit =>
  (value, whole) =>
    value == null ? undefined : fit(value, whole);

/** A record without what counts as left out, and the names of the fields for which nobody can use it. */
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

/** The place of a day in its week tells which it is, so one without hours keeps it. */
const isWeek = (field: string) => /schedule$/i.test(field);

/** Nobody who reads these expects null: they are missing where there is nothing in them. */
const missing = new Set(['options', 'choices', 'bundle_options', 'coupons']);

/**
 * A value from outside without the nulls in its lists and in their place. Its records are changed in place: nobody else
 * holds them yet.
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
