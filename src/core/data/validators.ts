import { isPlainObject, isString } from 'es-toolkit';

/** Stands for a value that the code which reads it can't handle. */
const invalid = Symbol('odd');

/** Checks a value from outside: gives it as it may be used, undefined where it counts as left out, or `odd`. */
type Validator = (value: unknown, parent: Record<string, unknown>) => unknown;
/** How the fields of a record have to be; what no code relies on is not checked. */
export type Shape<T = Record<string, unknown>> = Partial<Record<keyof T, Validator>>;

export const validIf =
  (isValid: (value: unknown, parent: Record<string, unknown>) => boolean): Validator =>
  (value, parent) =>
    isValid(value, parent) ? value : invalid;

export const text = validIf(isString);
/** A number, or one written as text. */
export const amount = validIf(
  value => (typeof value === 'number' || (isString(value) && !!value.trim())) && Number.isFinite(Number(value)),
);
/** A record that has these fields. */
export const record = (...fields: string[]) =>
  validIf(value => isPlainObject(value) && fields.every(field => value[field] != null));
export const list = validIf(Array.isArray);
export const listOf =
  (validator: Validator): Validator =>
  (value, parent) => {
    const items = Array.isArray(value) ? value.map(item => validator(item, parent)) : [invalid];
    return items.includes(invalid) ? invalid : items;
  };
export const recordOf =
  <T>(shape: Shape<T>): Validator =>
  value => {
    if (!isPlainObject(value)) return invalid;
    const { fitting, misfits } = fit(value, shape);
    return misfits.length ? invalid : fitting;
  };

/** For a field that may be missing: one of the wrong shape counts as left out. */
export const optional =
  (validator: Validator): Validator =>
  (value, parent) => {
    const result = validator(value, parent);
    return result === invalid ? undefined : result;
  };
/** For a field that may be missing, but changes what the rest means: one of the wrong shape spoils the record. */
export const nullOr =
  (validator: Validator): Validator =>
  (value, parent) =>
    value == null ? undefined : validator(value, parent);

/** The record without what counts as left out, and the names of the fields that spoil it. */
export function fit<T extends object>(value: T, shape: Shape<T>) {
  const copy = { ...value } as Record<string, unknown>;
  const failed: string[] = [];
  for (const [field, validator] of Object.entries<Validator | undefined>(shape)) {
    const result = validator?.(copy[field], copy);
    if (result === invalid) failed.push(field);
    else if (result === undefined) delete copy[field];
    else copy[field] = result;
  }
  return { fitting: copy as T, misfits: failed };
}

/** A day's place in the list is its weekday, so an empty day keeps its place. */
const isWeekSchedule = (field: string) => /schedule$/i.test(field);

/** Fields in which the code that reads them expects a value or `undefined`, never null. */
const neverNull = new Set([
  'options',
  'choices',
  'bundle_options',
  'coupons',
  'optionsExceptions',
  'dependentOptions',
  'dependenciesWhenNotPreselected',
  'title',
  'allPreselectedLabel',
  'quantity',
]);

/**
 * Removes nulls from lists and from the fields in `neverNull`. Changes the given value in place, since no other code
 * holds it yet.
 */
export function withoutGaps(value: unknown, field = ''): unknown {
  if (Array.isArray(value))
    return (isWeekSchedule(field) ? value : value.filter(item => item !== null)).map(item => withoutGaps(item));
  if (isPlainObject(value))
    for (const field in value) {
      if (value[field] === null && neverNull.has(field)) delete value[field];
      else value[field] = withoutGaps(value[field], field);
    }
  return value;
}
