import { isPlainObject, isString, pickBy } from 'es-toolkit';

/** What has to hold of a value from outside before anybody works with it; no more than its readers rely on. */
export type Check = (value: unknown) => boolean;
/** The checks of a record's fields, which may look at the whole record. */
export type Shape<T = Record<string, unknown>> = Partial<
  Record<keyof T, (value: unknown, whole: Record<string, unknown>) => boolean>
>;

export const text: Check = isString;
/** A number, or one written as text. */
export const amount: Check = value =>
  (typeof value === 'number' || (isString(value) && !!value.trim())) && Number.isFinite(Number(value));
export const optional =
  (check: Check): Check =>
  value =>
    value == null || check(value);
/** A record that has these fields. */
export const record =
  (...fields: string[]): Check =>
  value =>
    isPlainObject(value) && fields.every(field => value[field] != null);
export const list: Check = Array.isArray;
export const listOf =
  (check: Check): Check =>
  value =>
    Array.isArray(value) && value.every(check);
export const shaped =
  <T>(shape: Shape<T>): Check =>
  value =>
    isPlainObject(value) && !misfits(value, shape).length;

/** The names of the fields that are not what they have to be. */
export const misfits = (value: Record<string, unknown>, shape: Shape) =>
  Object.keys(shape).filter(field => !shape[field]?.(value[field], value));

/** A record that nobody can do without: a field that says nothing, or isn't what it has to be, counts as left out. */
export function fitting<T extends object>(value: T, shape: Shape<T>): T {
  const odd = misfits(value as Record<string, unknown>, shape);
  return pickBy(value, (one, field) => one !== null && !odd.includes(String(field))) as T;
}

/** The place of a day in its week tells which it is, so one without hours keeps it. */
const isWeek = (field: string) => /schedule$/i.test(field);

/** Nobody who reads these expects null: they are missing where there is nothing in them. */
const missing = new Set([
  'options',
  'choices',
  'bundle_options',
  'addresses',
  'cards',
  'invoiceData',
  'coupons',
  'checkboxPromotions',
]);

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
